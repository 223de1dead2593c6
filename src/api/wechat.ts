import { del, get, post } from './operation'
import { SYS_PATH } from './paths'

export interface WeChatProfile {
  nickname: string
  gender: number
  avatar: string
  authOpenId: string
  unionId: string
}

export interface WeChatBinding extends Partial<WeChatProfile> {
  id: string
  /** 1 bound. */
  bind: number
  /** 1 follows the service account. */
  subscribe: number
}

/** The secret that belongs to them never reaches the app. */
interface WeChatProof {
  code: string
  /** The back end's own. */
  accessToken: string
}

export const wechatApi = {
  userBindInfo: get<void, WeChatBinding | undefined>(SYS_PATH + '/wechat/getById'),
  getAccessToken: get<{ type: number }, string>(SYS_PATH + '/wechat/getAccessToken'),
  /** The profile behind what stands in for WeChat; behind a real code `APP_WECHAT_URL` finds it. */
  authorise: get<WeChatProof, WeChatProfile>(SYS_PATH + '/wechat/authorise'),
  saveBind: post<WeChatProfile, string>(SYS_PATH + '/wechat/save'),
  sendPublishMSG: get<{ openId: string }, void>(SYS_PATH + '/wechat/sendSubscribe'),
  unBind: del<{ ids: string }, void>(SYS_PATH + '/wechat/delete'),
}
