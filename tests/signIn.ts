import { existsSync, readFileSync } from 'node:fs'
import type { BrowserContext } from '@playwright/test'
import { storageTool } from '@/utils/storageTool'

const settings = ['.env', '.env.local']
  .filter((file) => existsSync(file))
  .map((file) => readFileSync(file, 'utf8'))
// The last one counts, as in the build: `.env.local` overrides `.env`.
const aesKey = [...settings.join('\n').matchAll(/^APP_AES_KEY=(.*)$/gm)].at(-1)![1]

/** A value as the app writes it into the browser's storage. */
export const encryptedForStore = (value: unknown) =>
  storageTool.crypto.AES.encrypt(JSON.stringify(value), aesKey)

export const decryptedFromStore = (stored: string): unknown =>
  JSON.parse(storageTool.crypto.AES.decrypt(stored, aesKey))

/** The password of all sample officers. */
export const SAMPLE_PASSWORD = 'Zhifa@2026'

async function call(url: string, path: string, token?: string, body?: object) {
  const response = await fetch(`${url}/api${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'Content-Type': 'application/json', ...(token && { token }) },
    body: body && JSON.stringify(body),
  })
  const answer = (await response.json()) as Record<string, unknown> & { code: string; msg: string }
  if (answer.code !== 'S0000') throw new Error(`${path}: ${answer.msg}`)
  return answer
}

/** The token of a login by password. */
export async function requestToken(url: string, loginName: string) {
  const login = { loginMethod: '2', loginAddress: '', loginName, password: SAMPLE_PASSWORD }
  return (await call(url, '/auth-server/user/loginRegister', undefined, login)).token as string
}

/** Signs an officer in as the login page would, with the first-use guides already seen. */
export async function signIn(context: BrowserContext, url: string, loginName: string) {
  const token = await requestToken(url, loginName)
  const info = await call(url, '/system-server/sys/user/info', token)
  const menus = await call(url, '/system-server/sys/user/getMenus', token)
  const values = {
    token,
    isAgree: true,
    USER_ROLE: info.role,
    USER_INFO: info.user,
    USER_DATA: info.userInfo,
    DICT_LIST: menus.dictList,
    userCount: { loginName },
    homepageGuide: false,
    applypageGuide: false,
  }
  const entries = Object.entries(values).map(([key, value]) => [key, encryptedForStore(value)])
  // The script runs at each start of the app, but signs in only once: what the app removes later must stay removed.
  await context.addInitScript(
    ({ entries, mark }) => {
      // Foreign pages shown inside the app have no storage.
      if (self.origin === 'null') return
      if (localStorage.getItem('signedInByTest') === mark) return
      // Another officer's values go. Drafts stay on the phone, as when a login ends.
      for (const key of Object.keys(localStorage)) {
        if (!key.startsWith('draft/')) localStorage.removeItem(key)
      }
      localStorage.setItem('signedInByTest', mark)
      entries.forEach(([key, value]) => localStorage.setItem(key, value))
    },
    { entries, mark: token },
  )
  return token
}
