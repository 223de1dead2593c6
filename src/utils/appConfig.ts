// Scripts load these functions too, where no build supplies settings.
const settings = import.meta.env ?? {}

const editions: Record<number, { name: string; appType: string }> = {
  1: { name: 'Brevalin', appType: 'qvmlr' },
  2: { name: 'Castrelle', appType: 'bextro' },
  3: { name: 'Vantelo', appType: 'qvmlr' },
}

export const apkNameType = Number(settings.APP_EDITION)
export const apkName = editions[apkNameType]?.name ?? ''
/** How the version check and the download code name this edition. */
export const appType = editions[apkNameType]?.appType ?? 'qvmlr'

const ownHost = typeof location === 'undefined' ? 'localhost' : location.host
const secure = !!settings.API_HOST || (typeof location !== 'undefined' && location.protocol === 'https:')

export const domain = settings.API_HOST || ownHost
export const baseUrl = `${secure ? 'https' : 'http'}://${domain}/api/`
/** Base of full links to stored files. */
export const baseUrlAll = baseUrl
export const socketUrl = `${secure ? 'wss' : 'ws'}://${domain}/websocket`
export const isDecrypt = settings.APP_DECRYPT === 'true'
export const aesKey = settings.APP_AES_KEY
export const nongimg = settings.APP_GOODS_URL || `${baseUrl}goods/`
export const previewPlugIn = settings.APP_PREVIEW_URL
export const previewPlugInMode = settings.APP_PREVIEW_MODE_URL
export const recordNumber = apkName && settings.APP_RECORD_NUMBER
export const customerServiceNumber = settings.APP_SERVICE_PHONE
export const currentVersionNumber = settings.APP_VERSION
export const shareUrl = settings.APP_SHARE_URL || baseUrl.replace(/api\/$/, 'shareApp/index.html')
/** The public registry's page of pesticide labels. */
export const labelPage = settings.APP_LABEL_URL || baseUrl.replace(/api\/$/, 'stand-in/pesticide-label')
const mapStandIn = baseUrl.replace(/api\/$/, 'stand-in/map')
/** Pictures of the map and a geocoder; both count as GPS does. */
export const mapTiles = settings.APP_MAP_TILES || `${mapStandIn}/{z}/{x}/{y}{r}.png`
export const mapCredit = settings.APP_MAP_CREDIT
export const geocoder = (settings.APP_GEOCODER_URL || mapStandIn).replace(/\/$/, '')
/** What finds the person behind a code of WeChat, and the number behind a carrier's proof. */
export const weChatService = settings.APP_WECHAT_URL
export const carrierService = settings.APP_CARRIER_URL
const isAmong = (hosts = '') => hosts.split(',').includes(domain)
/** There officers aren't asked how a document of an investigation gets its seal. */
export const sealsByRegion = isAmong(settings.APP_DIRECT_APPROVAL_HOSTS)
/** There photos of evidence are stored as they were taken. */
export const storesBarePhotos = isAmong(settings.APP_BARE_PHOTO_HOSTS)
export const codeLinkHost = settings.APP_CODE_LINK_HOST
/** The language model, for a build that has an account there of its own. */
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

/** For every request, upload, download and connection, in milliseconds. */
export const TIMEOUT = 60_000

/** Joins a base that may end with "/" and a path that may begin with one. */
export function joinUrl(base: string, path: string) {
  return base.replace(/\/+$/, '') + '/' + path.replace(/^\/+/, '')
}
