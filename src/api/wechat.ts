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

export const wechatApi = {
  userBindInfo: get<void, WeChatBinding>(SYS_PATH + '/wechat/getById'),
  getAccessToken: get<{ type: number }, string>(SYS_PATH + '/wechat/getAccessToken'),
  /** The authorisation's code for the profile behind it; the secret that this needs stays on the back end. */
  authorise: get<{ code: string }, WeChatProfile>(SYS_PATH + '/wechat/authorise'),
  saveBind: post<WeChatProfile, string>(SYS_PATH + '/wechat/save'),
  sendPublishMSG: get<{ openId: string }, void>(SYS_PATH + '/wechat/sendSubscribe'),
  unBind: del<{ ids: string }, void>(SYS_PATH + '/wechat/delete'),
}
