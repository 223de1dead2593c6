import { ok, SUCCESS } from '@/api/operation'
import { wechatApi, type WeChatProfile } from '@/api/wechat'
import { authoriseWeChat } from '@/platform/wechat'
import { weChatService } from '@/utils/appConfig'
import { hasStandIns } from '@/utils/standIns'
import { tip } from '@/utils/tipTool'
import { tipFailure } from './operations'
import { askOutside } from './outside'

export const wcAuth = {
  /**
   * Asks WeChat for a code that stands for the officer. Undefined if he refuses, or if he is told that this isn't
   * possible yet: the app can't reach WeChat, or there is no service that could tell whose code it is.
   */
  async getAuthCode(): Promise<{ code: string } | undefined> {
    const canFindOfficer = !!weChatService || (await hasStandIns())
    const answer = canFindOfficer ? await authoriseWeChat() : 'missing'
    if (answer === 'missing') tip('暂不支持')
    return typeof answer === 'object' ? answer : undefined
  },
}

/** The WeChat profile behind a code. Undefined if WeChat doesn't tell; the officer is told. */
export async function getUserInfo(code: string): Promise<WeChatProfile | undefined> {
  // The operation requires a type of token, and the app uses only this one.
  const token = await wechatApi.getAccessToken({ type: 1 })
  if (!ok(token) || !token.data) {
    // A success without a token has no reason that the officer could read.
    tipFailure(ok(token) ? {} : token, '微信授权失败')
    return undefined
  }
  const proof = { code, accessToken: token.data }
  // `authorise` only serves the local back end, which plays WeChat itself.
  const reply = weChatService
    ? { code: SUCCESS, data: await askOutside<WeChatProfile>(weChatService, proof) }
    : await wechatApi.authorise(proof)
  if (ok(reply) && reply.data?.authOpenId) return reply.data as WeChatProfile
  // A success without a profile has no reason that the officer could read.
  tipFailure(ok(reply) ? {} : reply, '微信授权失败')
  return undefined
}
