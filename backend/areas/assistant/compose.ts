import type { Letter } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { dayText } from '@/rules/penaltySentence'
import { now } from '../../server/now'
import { dictionaries } from '../lawType'

const MARK = '（模拟生成）'

/** What says how to write, not what about. */
const orders = [/输出要求：.*$/s, /将上述信息整理成一段语句通顺的话，整段输出$/]
const requests = ['重新生成', ...dictionaries.simple_big_model_bottom.map((one) => one.label)]

/** Asks for other words, and tells nothing. */
export const isOnlyRequest = (text: string) => requests.includes(text.trim())

function sentences(text: string) {
  const matter = orders.reduce((rest, order) => rest.replace(order, ''), text.replaceAll(MARK, ''))
  return (
    matter
      .replace(/^文字：“(.*)”/s, '$1\n')
      // Lines of a photo end where the paper does.
      .replace(/([，、：])\n+/g, '$1')
      .split(/[。；！\n]+/)
      .map((one) => one.trim())
      .filter((one) => one && !isOnlyRequest(one))
  )
}

const openings = ['', '经核实，', '据现场情况，']

/** What a notice is about, for its heading. */
const matterOf = (line = '') => /^(?:关于)?([^，、：。]{0,20})/.exec(line)![1]

const letters: Record<Letter, (lines: string[], again: number) => string[]> = {
  mail: (lines, again) => [
    ['您好！', '各位同事：', '您好，打扰了。'][again % 3],
    ...lines,
    ['如有疑问，请及时联系。', '请收到后回复，谢谢。', '请知悉，祝工作顺利。'][again % 3],
  ],
  notice: (lines, again) => [
    `关于${matterOf(lines[0]) || '有关事项'}的通知`,
    ['各有关单位：', '各科室、各大队：', '全体执法人员：'][again % 3],
    ...lines,
    '特此通知。',
    dayText(now().slice(0, 10)),
  ],
}

/**
 * The stand-in's answer: what it was told so far, put in order. Asked again, it finds other words around the
 * same matter; what it writes begins with a sign that no model wrote it.
 */
export function compose(turns: ChatTurn[], letter?: Letter) {
  const asked = turns.filter((turn) => turn.role === 'user')
  const lines = [...new Set(asked.flatMap((turn) => sentences(turn.content)))].map((one) => one + '。')
  const again = asked.length - 1
  if (letter) return MARK + letters[letter](lines, again).join('\n')
  return MARK + openings[again % openings.length] + (lines.join('') || '请先说明要写的内容。')
}
