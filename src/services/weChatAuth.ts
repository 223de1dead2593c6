import { ok } from '@/api/operation'
import { wechatApi, type WeChatProfile } from '@/api/wechat'
import { authoriseWeChat } from '@/platform/wechat'
import { weChatService } from '@/utils/appConfig'
import { hasStandIns } from '@/utils/standIns'
import { tip } from '@/utils/tipTool'
import { tipFailure } from './operations'
import { askOutside } from './outside'

export const wcAuth = {
  /** Nothing when the officer refuses, or where nobody could tell whose code it is. */
  async getAuthCode(): Promise<{ code: string } | undefined> {
    const answer = weChatService || (await hasStandIns()) ? await authoriseWeChat() : 'missing'
    if (answer === 'missing') tip('暂不支持')
    return typeof answer === 'object' ? answer : undefined
  },
}

/** Whose code that is. Nothing when WeChat doesn't say, which the officer is told: there is nobody to bind. */
export async function getUserInfo(code: string): Promise<WeChatProfile | undefined> {
  const token = await wechatApi.getAccessToken({ type: 1 })
  if (!ok(token) || !token.data) return void tipFailure(token, '微信授权失败')
  const proof = { code, accessToken: token.data }
  const reply = weChatService
    ? { code: 'S0000', data: await askOutside<WeChatProfile>(weChatService, proof) }
    : await wechatApi.authorise(proof)
  if (ok(reply) && reply.data?.authOpenId) return reply.data as WeChatProfile
  tipFailure(ok(reply) ? {} : reply, '微信授权失败')
}
