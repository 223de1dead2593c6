import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { extname } from 'node:path'
import type { Page, Route } from '@playwright/test'
import { signIn } from './signIn'

/**
 * A phone around the built app: Capacitor's own bridge over a small native side, which answers as the sources
 * of the plugins do. As on a phone, the app comes from the web view's own address, and its requests go out
 * natively to a back end at another one.
 */

/** The web view's address, and the back end's as the build names it. */
const HERE = 'https://localhost'
const THERE = 'https://backend.example'
const FOLDER = '.cache/phone'

export function buildForPhone() {
  const env = { ...process.env, FOR_PHONE: '1', API_HOST: new URL(THERE).host }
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

export class NativePhone {
  /** What the officer decides, and what he has switched on. */
  locationService = true
  precisePlace = true
  album: 'granted' | 'denied' = 'granted'
  /** What he photographs; without one he cancels. */
  photo?: Buffer
  /** All that the app has asked for, such as "Camera.getPhoto". */
  readonly asked: { what: string; options: Options }[] = []

  private readonly files = new Map<string, Buffer>()
  private readonly listeners = new Map<string, string[]>()
  /** Events that wait for somebody who listens. */
  private readonly kept = new Map<string, object>()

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
        return this.photo ? this.shot(this.photo) : refuse('User cancelled photos app')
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
      readdir: ({ path }: { path: string }) => {
        if (path) refuse('Directory does not exist.')
        return { files: [...this.files.keys()].map((name) => ({ name, type: 'file' })) }
      },
      deleteFile: ({ path }: { path: string }) => void this.files.delete(path),
    },
    FileOpener: { open: () => undefined },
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

  private shot(photo: Buffer) {
    const name = `photo${this.files.size}.jpeg`
    this.files.set(name, photo)
    return { webPath: `${HERE}/_capacitor_file_/${name}`, format: 'jpeg', saved: false }
  }

  /** Forms as the phones write them: Android keeps only the lower byte of what stands in their heads. */
  private formBody(parts: FormPart[], boundary: string) {
    const pieces = parts.map(({ key, value, type, fileName, contentType }) => {
      const file =
        type === 'string'
          ? ''
          : `; filename="${fileName}"\r\nContent-Type: ${contentType}\r\nContent-Transfer-Encoding: binary`
      const head = `--${boundary}\r\nContent-Disposition: form-data; name="${key}"${file}\r\n\r\n`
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
    const response = await fetch(call.url.replace(THERE, this.backend), {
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

  /** What the web view asks its own address for: the app, stored files, and what is fetched natively. */
  private async serve(route: Route) {
    const { pathname, searchParams } = new URL(route.request().url())
    if (pathname.startsWith('/_capacitor_http_interceptor_')) {
      const response = await route.fetch({ url: searchParams.get('u')!.replace(THERE, this.backend) })
      return route.fulfill({ response })
    }
    if (pathname.startsWith('/_capacitor_file_/'))
      return route.fulfill({ body: this.files.get(pathname.split('/').at(-1)!), contentType: 'image/jpeg' })
    const file = FOLDER + (pathname === '/' ? '/index.html' : pathname)
    return route.fulfill({ path: file, contentType: types[extname(file)] ?? 'application/octet-stream' })
  }

  private async answer({ callbackId, pluginId, methodName, options }: Call) {
    this.asked.push({ what: `${pluginId}.${methodName}`, options })
    const reply = { callbackId, pluginId, methodName }
    if (methodName === 'addListener') {
      const event = `${pluginId}.${String(options.eventName)}`
      this.listeners.set(event, [...(this.listeners.get(event) ?? []), callbackId])
      const kept = this.kept.get(event)
      this.kept.delete(event)
      return kept && { ...reply, success: true, data: kept, save: true }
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

  times(what: string) {
    return this.asked.filter((call) => call.what === what).length
  }

  last(what: string) {
    return this.asked.findLast((call) => call.what === what)?.options
  }

  /** The system ends the app behind its camera, and tells it of the photo when it starts again. */
  leaveForCamera(photo: Buffer) {
    const result = { pluginId: 'Camera', methodName: 'getPhoto', success: true, data: this.shot(photo) }
    this.listeners.clear()
    this.kept.set('App.appRestoredResult', result)
  }

  /** Something happens to the phone; kept until the app listens, if it doesn't yet. */
  async tell(event: string, data: object) {
    const callbacks = this.listeners.get(event)
    if (!callbacks) return void this.kept.set(event, data)
    const results = callbacks.map((callbackId) => ({ callbackId, success: true, data, save: true }))
    await this.page.evaluate((all) => {
      const { Capacitor } = globalThis as unknown as { Capacitor: { fromNative(result: object): void } }
      all.forEach((result) => Capacitor.fromNative(result))
    }, results)
  }

  /** Puts the phone around the page. */
  async surround() {
    const { page, os } = this
    await page.exposeFunction('callNative', async (call: Call) => (await this.answer(call)) ?? null)
    const headers = Object.entries(this.plugins).map(([name, methods]) => ({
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
      window.WEBVIEW_SERVER_URL = '${HERE}'
      window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} }
      ${bridge}
      Capacitor.PluginHeaders = ${JSON.stringify(headers)}
    }`)
    await page.route(`${HERE}/**`, (route) => this.serve(route))
    // Pictures that the page itself names, such as the map's.
    await page.route(`${THERE}/**`, async (route) => {
      const url = route.request().url().replace(THERE, this.backend)
      await route.fulfill({ response: await route.fetch({ url }) })
    })
    await page.routeWebSocket(/^wss:/, () => {})
  }

  as(loginName: string) {
    return signIn(this.page.context(), this.backend, loginName)
  }

  /** Starts the app, or starts it anew after the system has ended it. */
  async start(address = '') {
    this.listeners.clear()
    await this.page.goto('about:blank')
    await this.page.goto(`${HERE}/${address && `#/${address}`}`)
  }
}
