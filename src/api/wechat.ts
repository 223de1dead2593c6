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

/** What is sent to learn whose WeChat profile a code stands for. */
interface WeChatProof {
  /** WeChat's code for the officer who has just agreed there. */
  code: string
  /** From `getAccessToken`. It takes the place of the app's secret, which only the back end has. */
  accessToken: string
}

export const wechatApi = {
  userBindInfo: get<void, WeChatBinding | undefined>(SYS_PATH + '/wechat/getById'),
  /** `type` is always 1. */
  getAccessToken: get<{ type: number }, string>(SYS_PATH + '/wechat/getAccessToken'),
  /**
   * The profile of a person whose WeChat is only simulated. With the real WeChat, the service at `APP_WECHAT_URL`
   * answers instead.
   */
  authorise: get<WeChatProof, WeChatProfile>(SYS_PATH + '/wechat/authorise'),
  saveBind: post<WeChatProfile, string>(SYS_PATH + '/wechat/save'),
  /** Invites the officer to follow the service account. */
  sendPublishMSG: get<{ openId: string }, void>(SYS_PATH + '/wechat/sendSubscribe'),
  unBind: del<{ ids: string }, void>(SYS_PATH + '/wechat/delete'),
}
