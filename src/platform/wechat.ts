import { testAnswer } from './answers'
import { deviceInfo, isPhone } from './device'
import { loadLayerOrTip, showLayer } from './layer'
import type { SharedContent } from './share'

/**
 * The phone app has no library of WeChat yet, because that needs an id which WeChat gives to the app's owner. Whatever
 * needs the library answers 'missing' until then.
 */
type WeChatAnswer = 'sent' | 'missing'

/**
 * Asks the officer in WeChat whether this app may know who he is there. If he agrees, the answer is a code by which the
 * back end learns it.
 */
export async function authoriseWeChat(): Promise<{ code: string } | 'refused' | 'missing'> {
  const preset = testAnswer('weChat')
  if (preset === 'refused' || preset === 'missing') return preset
  if (preset) return { code: preset }
  if (isPhone) return 'missing'
  const layer = await loadLayerOrTip(import('./StandInSheet.vue'))
  if (!layer) return 'refused'
  const ifClosed = { choice: 'refused' }
  const sheet = showLayer(layer, ifClosed, {
    title: '微信授权',
    note: '浏览器没有微信，由此页模拟',
    choices: [
      { text: '同意', answer: 'agreed' },
      { text: '拒绝', answer: 'refused' },
    ],
  })
  const { choice } = await sheet.answered
  sheet.close()
  if (choice !== 'agreed') return 'refused'
  // Each browser stands for a WeChat user of its own.
  const { deviceId } = await deviceInfo()
  return { code: deviceId }
}

/** Whether the app can hand anything to WeChat, which so far only a test can say. */
export const hasWeChat = () => (testAnswer('weChat') ?? 'missing') !== 'missing'

const sentIfPossible = (): WeChatAnswer => (hasWeChat() ? 'sent' : 'missing')

/** Asks the officer in WeChat whether the app may send him notices there. */
export async function subscribeInWeChat(_request: {
  scene: number
  templateId: string
  reserved: string
}): Promise<WeChatAnswer> {
  return sentIfPossible()
}

/** Shares something in a chat ("session"), or on the timeline that all friends see. */
export async function shareToWeChat(
  _channel: 'session' | 'timeline',
  content: SharedContent & { picture?: string },
): Promise<WeChatAnswer> {
  testAnswer('shared')?.push(content)
  return sentIfPossible()
}

export async function openWeChat(): Promise<WeChatAnswer> {
  if (!isPhone) return sentIfPossible()
  location.href = 'weixin://'
  return 'sent'
}
