import type { Letter } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { writtenDay } from '@/rules/penaltySentence'
import { now } from '../../server/now'

/** Told to the model beside what it is to write about. */
const orders = [/输出要求：.*$/s, /将上述信息整理成一段语句通顺的话，整段输出$/]
const AGAIN = /^(重新生成)?$/

const bare = (text: string) => orders.reduce((rest, order) => rest.replace(order, ''), text).trim()

/** The facts of a case come in quotation marks before what is wanted of them. */
const facts = /^文字：“(.*)”(.*)$/s

function sentences(text: string) {
  const [, told = '', wish = text] = facts.exec(text) ?? []
  const all = `${told}\n${wish}`.split(/[。；！\n]+/).map((one) => one.trim())
  return [...new Set(all.filter(Boolean))]
}

const openings = ['', '经核实，', '据现场情况，']

const letters: Record<Letter, (lines: string[], again: number) => string[]> = {
  mail: (lines, again) => [
    ['您好！', '各位同事：', '您好，打扰了。'][again % 3],
    ...lines,
    ['如有疑问，请及时联系。', '请收到后回复，谢谢。', '请知悉，祝工作顺利。'][again % 3],
  ],
  notice: (lines, again) => [
    `关于${lines[0]?.slice(0, 20).replace(/[，、：].*/, '') ?? '有关事项'}的通知`,
    ['各有关单位：', '各科室、各大队：', '全体执法人员：'][again % 3],
    ...lines,
    '特此通知。',
    writtenDay(now().slice(0, 10)),
  ],
}

/**
 * The stand-in's answer: what it was told, put in order. Asked again, it finds other words around the same
 * matter; what it writes begins with a sign that no model wrote it.
 */
export function compose(turns: ChatTurn[], letter?: Letter) {
  const asked = turns.filter((turn) => turn.role === 'user').map((turn) => bare(turn.content))
  const matter = asked.findLast((text) => !AGAIN.test(text)) ?? ''
  const again = asked.length - 1 - asked.lastIndexOf(matter)
  const lines = sentences(matter).map((one) => one + '。')
  const mark = '（模拟生成）'
  if (letter) return mark + letters[letter](lines, again).join('\n')
  return mark + openings[again % openings.length] + (lines.join('') || '请先说明要写的内容。')
}
