// Scripts load this file too. There no build supplies the settings.
const settings = import.meta.env ?? {}

const editions: Record<number, { name: string; appType: string }> = {
  1: { name: 'Brevalin', appType: 'qvmlr' },
  2: { name: 'Castrelle', appType: 'bextro' },
  3: { name: 'Vantelo', appType: 'qvmlr' },
}

export const apkNameType = Number(settings.APP_EDITION)
/** The name of this edition; empty if the setting names none. */
export const apkName = editions[apkNameType]?.name ?? ''
/** How the version check and the download code name this edition. */
export const appType = editions[apkNameType]?.appType ?? 'qvmlr'

/** The host that served the page: the back end, unless a setting names another one. */
const pageHost = typeof location === 'undefined' ? 'localhost' : location.host
/** A back end that a setting names is always reached by HTTPS. */
const isSecure = !!settings.API_HOST || (typeof location !== 'undefined' && location.protocol === 'https:')

export const domain = settings.API_HOST || pageHost
export const baseUrl = `${isSecure ? 'https' : 'http'}://${domain}/api/`
/** Nothing here uses `baseUrlAll`. */
export const baseUrlAll = baseUrl
export const socketUrl = `${isSecure ? 'wss' : 'ws'}://${domain}/websocket`
/** Whether the back end encrypts its answers. */
export const isDecrypt = settings.APP_DECRYPT === 'true'
/** The key of encrypted answers, and of everything that `storageTool` keeps on the phone. In Base64. */
export const aesKey = settings.APP_AES_KEY
/** Base of the addresses of goods' pictures. */
export const nongimg = settings.APP_GOODS_URL || `${baseUrl}goods/`
/** The address of a service that shows documents; empty if there is none. The app adds the document's address. */
export const previewPlugIn = settings.APP_PREVIEW_URL
/** The same service with a choice of display modes. The app adds a mode, "&src=" and the document's address. */
export const previewPlugInMode = settings.APP_PREVIEW_MODE_URL
/** The number under which the authorities have recorded this edition. */
export const recordNumber = apkName && settings.APP_RECORD_NUMBER
export const customerServiceNumber = settings.APP_SERVICE_PHONE
/** The version of this build of the app, as `package.json` names it. */
export const currentVersionNumber = settings.APP_VERSION
export const shareUrl = settings.APP_SHARE_URL || baseUrl.replace(/api\/$/, 'shareApp/index.html')
/** The public registry's page of pesticide labels. */
export const labelPage = settings.APP_LABEL_URL || baseUrl.replace(/api\/$/, 'stand-in/pesticide-label')
const mapStandIn = baseUrl.replace(/api\/$/, 'stand-in/map')
/** The addresses of the map's pictures and of the geocoder. Both use the coordinates of GPS. */
export const mapTiles = settings.APP_MAP_TILES || `${mapStandIn}/{z}/{x}/{y}{r}.png`
export const mapCredit = settings.APP_MAP_CREDIT
export const geocoder = (settings.APP_GEOCODER_URL || mapStandIn).replace(/\/$/, '')
/** The service that says which person a code from WeChat stands for. */
export const weChatService = settings.APP_WECHAT_URL
/** The service that says which phone number an officer's carrier has confirmed. */
export const carrierService = settings.APP_CARRIER_URL
const isBackEndAmong = (hosts = '') => hosts.split(',').includes(domain)
/** Whether the back end decides itself how documents of an investigation are sealed. The officer isn't asked then. */
export const backEndDecidesSealing = isBackEndAmong(settings.APP_DIRECT_APPROVAL_HOSTS)
/** Whether photos of evidence are stored without a caption drawn into them. */
export const storesBarePhotos = isBackEndAmong(settings.APP_BARE_PHOTO_HOSTS)
/** The host of an outside service. The codes on some products hold a link to it. */
export const codeLinkHost = settings.APP_CODE_LINK_HOST
/** The account at the language model, for a build that has its own. */
export const modelAccount = {
  appId: settings.APP_MODEL_APP_ID,
  key: settings.APP_MODEL_API_KEY,
  secret: settings.APP_MODEL_API_SECRET,
}
export const modelService = {
  userId: settings.APP_MODEL_USER_ID,
  chat: settings.APP_MODEL_CHAT_URL,
  assistantHost: settings.APP_MODEL_ASSISTANT_HOST,
  assistants: { mail: settings.APP_MODEL_MAIL_ASSISTANT, notice: settings.APP_MODEL_NOTICE_ASSISTANT },
}

export const defaultThemeColor = '#2F80D1'

/** How long the app waits for an answer or, if it comes in pieces, for the next piece. In milliseconds. */
export const TIMEOUT = 60_000

/** Joins a base that may end with "/" and a path that may begin with one. */
export function joinUrl(base: string, path: string) {
  return base.replace(/\/+$/, '') + '/' + path.replace(/^\/+/, '')
}
