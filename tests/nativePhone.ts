import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { extname } from 'node:path'
import type { Page, Route } from '@playwright/test'
import { signIn } from './signIn'

/**
 * A phone around the built app: Capacitor's own bridge over a small native side, which answers as the sources
 * of the plugins do. As on a phone, the web view loads the app from an address of its own, and the native side sends
 * the app's requests to the back end at another address.
 */

const APP_ADDRESS = 'https://localhost'
/** The back end's address as the build names it. Requests to it go to the back end of the test. */
const BACKEND_ADDRESS = 'https://backend.example'
const FOLDER = '.cache/phone'

export function buildForPhone() {
  const env = { ...process.env, FOR_PHONE: '1', API_HOST: new URL(BACKEND_ADDRESS).host }
  execFileSync('npx', ['vite', 'build', '--logLevel', 'warn', '--outDir', FOLDER, '--emptyOutDir'], { env })
}

const bridge = readFileSync(
  'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js',
  'utf8',
)

const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string }

const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.wasm': 'application/wasm',
}

type Options = Record<string, unknown>
type Plugin = Record<string, (options: never) => unknown>

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Options
}

interface FormPart {
  key: string
  value: string
  type: 'string' | 'base64File'
  fileName: string
  contentType: string
}

const refuse = (message: string, code?: string) => {
  throw Object.assign(new Error(message), { code })
}

/** The name of a stored file, from its path or its whole address. */
const nameIn = (path: string) => decodeURIComponent(path.split('/').at(-1)!)

export class NativePhone {
  locationService = true
  /** Whether the officer lets the app know his precise place. */
  precisePlace = true
  album: 'granted' | 'denied' = 'granted'
  /** The photo that the officer takes or chooses. Without one he cancels. */
  photo?: Buffer
  /** `name` consists of plugin and function, such as "Camera.getPhoto". */
  readonly calls: { name: string; options: Options }[] = []

  /** The files that the app or the camera has stored, by their names. */
  private readonly files = new Map<string, Buffer>()
  /** The ids of the app's callbacks, by the event that they listen to, such as "App.backButton". */
  private readonly listeners = new Map<string, string[]>()
  /** Events that wait until the app listens to them, with their data. */
  private readonly waitingEvents = new Map<string, object>()

  constructor(
    readonly page: Page,
    readonly os: 'android' | 'ios',
    private readonly backend: string,
  ) {}

  private readonly plugins: Record<string, Plugin> = {
    App: {
      getInfo: () => ({ id: 'invalid.vantelo.app', name: 'Vantelo', build: '1', version }),
      minimizeApp: () => (this.os === 'ios' ? refuse('not available', 'UNIMPLEMENTED') : undefined),
    },
    Device: {
      getId: () => ({ identifier: 'phone-1' }),
      getInfo: () => ({ operatingSystem: this.os, manufacturer: 'Vantelo', platform: this.os }),
    },
    Camera: {
      requestPermissions: () => ({ camera: 'granted', photos: this.album }),
      getPhoto: ({ source }: { source: string }) => {
        if (source === 'PHOTOS' && this.album === 'denied') refuse('User denied access to photos')
        return this.photo ? this.storePhoto(this.photo) : refuse('User cancelled photos app')
      },
    },
    Geolocation: {
      checkPermissions: () => this.locationState(),
      requestPermissions: () => this.locationState(),
      getCurrentPosition: () => ({ timestamp: 0, coords: { latitude: 32.4, longitude: 105.8, accuracy: 5 } }),
    },
    Filesystem: {
      writeFile: ({ path, data }: { path: string; data: string }) => {
        this.files.set(path, Buffer.from(data, 'base64'))
        return { uri: `file:///cache/${encodeURIComponent(path)}` }
      },
      appendFile: ({ path, data }: { path: string; data: string }) => {
        this.files.set(path, Buffer.concat([this.files.get(path)!, Buffer.from(data, 'base64')]))
      },
      readdir: ({ path }: { path: string }) => {
        if (path) refuse('Directory does not exist.')
        return { files: [...this.files.keys()].map((name) => ({ name, type: 'file' })) }
      },
      deleteFile: ({ path }: { path: string }) => void this.files.delete(nameIn(path)),
    },
    FileOpener: { open: () => undefined },
    FileTransfer: { uploadFile: (options: never) => this.sendFile(options) },
    Keyboard: { setAccessoryBarVisible: () => undefined },
    NativeSettings: { open: () => ({ status: true }) },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    ScreenOrientation: { lock: () => undefined },
    SplashScreen: { hide: () => undefined },
    CapacitorHttp: { request: (options: never) => this.request(options) },
  }

  private locationState() {
    if (!this.locationService) refuse('Location services are not enabled.', 'OS-PLUG-GLOC-0007')
    return { location: this.precisePlace ? 'granted' : 'prompt-with-rationale', coarseLocation: 'granted' }
  }

  private storePhoto(photo: Buffer) {
    const name = `photo${this.files.size}.jpeg`
    this.files.set(name, photo)
    return { webPath: `${APP_ADDRESS}/_capacitor_file_/${name}`, format: 'jpeg', saved: false }
  }

  /** A form as the phones write it: of each character in the head of a part, Android keeps only the lower byte. */
  private formBody(parts: FormPart[], boundary: string) {
    const pieces = parts.map(({ key, value, type, fileName, contentType }) => {
      const fileHead =
        type === 'string'
          ? ''
          : `; filename="${fileName}"\r\nContent-Type: ${contentType}\r\nContent-Transfer-Encoding: binary`
      const head = `--${boundary}\r\nContent-Disposition: form-data; name="${key}"${fileHead}\r\n\r\n`
      return [
        Buffer.from(head, this.os === 'android' ? 'latin1' : 'utf8'),
        Buffer.from(value, type === 'string' ? 'utf8' : 'base64'),
        Buffer.from('\r\n'),
      ]
    })
    return Buffer.concat([...pieces.flat(), Buffer.from(`--${boundary}--\r\n`)])
  }

  private async request(call: {
    url: string
    method: string
    data?: unknown
    dataType?: string
    headers: Record<string, string>
  }) {
    const headers = { ...call.headers }
    let body = typeof call.data === 'string' ? call.data : JSON.stringify(call.data)
    if (call.dataType === 'formData') {
      headers['content-type'] = 'multipart/form-data; boundary=cut'
      body = this.formBody(call.data as FormPart[], 'cut') as never
    }
    const response = await fetch(call.url.replace(BACKEND_ADDRESS, this.backend), {
      method: call.method,
      headers,
      body,
    })
    const text = await response.text()
    const isJson = response.headers.get('content-type')?.includes('json')
    return {
      status: response.status,
      headers: Object.fromEntries(response.headers),
      url: call.url,
      data: isJson ? JSON.parse(text) : text,
    }
  }

  /** Sends a stored file as it is, because the app says itself of which type it is. */
  private async sendFile({
    url,
    path,
    headers,
  }: {
    url: string
    path: string
    headers: Record<string, string>
  }) {
    const body = this.files.get(nameIn(path)) as never
    const response = await fetch(url.replace(BACKEND_ADDRESS, this.backend), {
      method: 'POST',
      headers,
      body,
    })
    return { responseCode: String(response.status), response: await response.text() }
  }

  /** Answers requests to the web view's own address: files of the app, stored files, and requests to the back end. */
  private async serve(route: Route) {
    const { pathname, searchParams } = new URL(route.request().url())
    if (pathname.startsWith('/_capacitor_http_interceptor_')) {
      const response = await route.fetch({
        url: searchParams.get('u')!.replace(BACKEND_ADDRESS, this.backend),
      })
      return route.fulfill({ response })
    }
    if (pathname.startsWith('/_capacitor_file_/'))
      return route.fulfill({ body: this.files.get(pathname.split('/').at(-1)!), contentType: 'image/jpeg' })
    const file = FOLDER + (pathname === '/' ? '/index.html' : pathname)
    return route.fulfill({ path: file, contentType: types[extname(file)] ?? 'application/octet-stream' })
  }

  private async answerCall({ callbackId, pluginId, methodName, options }: Call) {
    this.calls.push({ name: `${pluginId}.${methodName}`, options })
    const reply = { callbackId, pluginId, methodName }
    if (methodName === 'addListener') {
      const event = `${pluginId}.${String(options.eventName)}`
      this.listeners.set(event, [...(this.listeners.get(event) ?? []), callbackId])
      const data = this.waitingEvents.get(event)
      this.waitingEvents.delete(event)
      // `save` tells the bridge to keep the callback for further events.
      return data && { ...reply, success: true, data, save: true }
    }
    if (methodName === 'removeListener') return undefined
    try {
      const data = await this.plugins[pluginId][methodName](options as never)
      return { ...reply, success: true, data }
    } catch (error) {
      const { message, code } = error as Error & { code?: string }
      return { ...reply, success: false, error: { message, code } }
    }
  }

  storedFiles() {
    return [...this.files.keys()]
  }

  countOf(name: string) {
    return this.calls.filter((call) => call.name === name).length
  }

  lastOptions(name: string) {
    return this.calls.findLast((call) => call.name === name)?.options
  }

  /**
   * Prepares a restart after the system has ended the app behind the camera: when the app starts again, it is handed
   * the photo.
   */
  endAppBehindCamera(photo: Buffer) {
    const result = { pluginId: 'Camera', methodName: 'getPhoto', success: true, data: this.storePhoto(photo) }
    this.listeners.clear()
    this.waitingEvents.set('App.appRestoredResult', result)
  }

  /** An app that doesn't listen yet gets the event as soon as it does. */
  async sendEvent(event: string, data: object) {
    const callbacks = this.listeners.get(event)
    if (!callbacks) {
      this.waitingEvents.set(event, data)
      return
    }
    const results = callbacks.map((callbackId) => ({ callbackId, success: true, data, save: true }))
    await this.page.evaluate((all) => {
      const { Capacitor } = globalThis as unknown as { Capacitor: { fromNative(result: object): void } }
      all.forEach((result) => Capacitor.fromNative(result))
    }, results)
  }

  /** Called before the app starts. */
  async installInPage() {
    const { page, os } = this
    await page.exposeFunction('callNative', async (call: Call) => (await this.answerCall(call)) ?? null)
    /** By these headers the bridge knows what the app can call. */
    const pluginHeaders = Object.entries(this.plugins).map(([name, methods]) => ({
      name,
      methods: [
        { name: 'addListener' },
        { name: 'removeListener' },
        ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
      ],
    }))
    await page.addInitScript(`if (self === top) {
      const post = (call) => callNative(call).then((result) => result && Capacitor.fromNative(result))
      if (${os === 'android'}) {
        window.androidBridge = { postMessage: (text) => post(JSON.parse(text)) }
        window.CapacitorHttpAndroidInterface = { isEnabled: () => true }
      } else {
        window.webkit = { messageHandlers: { bridge: { postMessage: post } } }
        window.CapacitorNativeConfig = { httpEnabled: true }
      }
      window.WEBVIEW_SERVER_URL = '${APP_ADDRESS}'
      window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} }
      ${bridge}
      Capacitor.PluginHeaders = ${JSON.stringify(pluginHeaders)}
    }`)
    await page.route(`${APP_ADDRESS}/**`, (route) => this.serve(route))
    // The page itself loads some pictures from the back end, such as those of the map.
    await page.route(`${BACKEND_ADDRESS}/**`, async (route) => {
      const url = route.request().url().replace(BACKEND_ADDRESS, this.backend)
      await route.fulfill({ response: await route.fetch({ url }) })
    })
    // The app's sockets open, but nothing ever comes through them.
    await page.routeWebSocket(/^wss:/, () => {})
  }

  as(loginName: string) {
    return signIn(this.page.context(), this.backend, loginName)
  }

  /** Starts the app, or starts it anew after the system has ended it. */
  async start(address = '') {
    this.listeners.clear()
    // From one route to another the browser wouldn't load the app anew: only the part behind the "#" differs.
    await this.page.goto('about:blank')
    await this.page.goto(`${APP_ADDRESS}/${address && `#/${address}`}`)
  }
}
