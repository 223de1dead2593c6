import { ok } from '@/api/operation'
import { wechatApi, type WeChatProfile } from '@/api/wechat'
import { authoriseWeChat } from '@/platform/wechat'
import { tip } from '@/utils/tipTool'
import { tipFailure } from './operations'

export const wcAuth = {
  /** Nothing when the officer refuses or the phone has no WeChat. */
  async getAuthCode(): Promise<{ code: string } | undefined> {
    const answer = await authoriseWeChat()
    if (answer === 'missing') tip('暂不支持')
    return typeof answer === 'object' ? answer : undefined
  },
}

/** Whose code that is. Nothing when WeChat doesn't say, which the officer is told: there is nobody to bind. */
export async function getUserInfo(code: string): Promise<WeChatProfile | undefined> {
  const reply = await wechatApi.authorise({ code })
  if (ok(reply) && reply.data.authOpenId) return reply.data
  tipFailure(ok(reply) ? {} : reply, '微信授权失败')
}
