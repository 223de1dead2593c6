import { testAnswer } from './answers'
import { deviceInfo, isPhone } from './device'
import { loadLayer, showLayer } from './layer'
import type { SharedContent } from './share'

/** WeChat's own library is no part of the phone app yet: it needs an id that WeChat gives to its owner. */
type WeChatAnswer = 'sent' | 'missing'

/** The code with which the back end learns who the officer is in WeChat. */
export async function authoriseWeChat(): Promise<{ code: string } | 'refused' | 'missing'> {
  const set = testAnswer('weChat')
  if (set) return set === 'refused' || set === 'missing' ? set : { code: set }
  if (isPhone) return 'missing'
  const layer = await loadLayer(import('./StandInSheet.vue'))
  if (!layer) return 'refused'
  const sheet = showLayer(
    layer,
    { choice: 'refused' },
    {
      title: '微信授权',
      note: '浏览器没有微信，由此页模拟',
      choices: [
        { text: '同意', answer: 'agreed' },
        { text: '拒绝', answer: 'refused' },
      ],
    },
  )
  const { choice } = await sheet.answered
  sheet.close()
  return choice === 'agreed' ? { code: (await deviceInfo()).deviceId } : 'refused'
}

/** Whether anything can be handed to WeChat. */
export const hasWeChat = () => (testAnswer('weChat') ?? 'missing') !== 'missing'

const sentByTest = (): WeChatAnswer => (hasWeChat() ? 'sent' : 'missing')

/** Asks in WeChat whether notices may be sent there. */
export async function subscribeInWeChat(_request: {
  scene: number
  templateId: string
  reserved: string
}): Promise<WeChatAnswer> {
  return sentByTest()
}

/** To a chat, or to the timeline that all friends see. */
export async function shareToWeChat(
  _channel: 'session' | 'timeline',
  content: SharedContent & { picture?: string },
): Promise<WeChatAnswer> {
  testAnswer('shared')?.push(content)
  return sentByTest()
}

export async function openWeChat(): Promise<WeChatAnswer> {
  if (!isPhone) return sentByTest()
  location.href = 'weixin://'
  return 'sent'
}
