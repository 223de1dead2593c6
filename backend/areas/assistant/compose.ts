import type { LetterKind } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { dayText } from '@/rules/penaltySentence'
import { now } from '../../server/now'
import { dictionaries } from '../dictionaries'

/** Begins each text, so that nobody takes it for a real model's. */
const MARK = '（模拟生成）'

/** The parts of a text that say how to write, and nothing about the matter. */
const writingInstructions = [/输出要求：.*$/s, /将上述信息整理成一段语句通顺的话，整段输出$/]
/** The texts that the buttons of a chat send. */
const requestsOfButtons = ['重新生成', ...dictionaries.simple_big_model_bottom.map((one) => one.label)]

export const isOnlyRequest = (text: string) => requestsOfButtons.includes(text.trim())

/** The sentences of a text that tell something about the matter, without their full stops. */
function sentences(text: string) {
  const matter = writingInstructions.reduce(
    (rest, instruction) => rest.replace(instruction, ''),
    text.replaceAll(MARK, ''),
  )
  return (
    matter
      // A text that the officer wants to have worded anew stands in quotes, before what he asks for.
      .replace(/^文字：“(.*)”/s, '$1\n')
      // Text that was read from a photo has a line break wherever the paper ended, also within a sentence.
      .replace(/([，、：])\n+/g, '$1')
      .split(/[。；！\n]+/)
      .map((one) => one.trim())
      .filter((one) => one && !isOnlyRequest(one))
  )
}

const openings = ['', '经核实，', '据现场情况，']

/**
 * The topic of a notice, for its heading: what its first line begins with. That line may be a heading itself, such as
 * "关于秋季检查的通知".
 */
function topicOf(line = '') {
  const [beginning] = line.split(/[，、：。]/)
  return beginning
    .replace(/^关于/, '')
    .replace(/的通知$/, '')
    .slice(0, 20)
}

/** The lines of each kind of letter. Every further `attempt` has other words around the same matter. */
const letters: Record<LetterKind, (lines: string[], attempt: number) => string[]> = {
  mail: (lines, attempt) => [
    ['您好！', '各位同事：', '您好，打扰了。'][attempt % 3],
    ...lines,
    ['如有疑问，请及时联系。', '请收到后回复，谢谢。', '请知悉，祝工作顺利。'][attempt % 3],
  ],
  notice: (lines, attempt) => [
    `关于${topicOf(lines[0]) || '有关事项'}的通知`,
    ['各有关单位：', '各科室、各大队：', '全体执法人员：'][attempt % 3],
    ...lines,
    '特此通知。',
    dayText(now().slice(0, 10)),
  ],
}

/**
 * The text that stands in for a language model's: all that the officer has told so far, each sentence once.
 */
export function compose(turns: ChatTurn[], letter?: LetterKind) {
  const officersTurns = turns.filter((turn) => turn.role === 'user')
  const uniqueSentences = new Set(officersTurns.flatMap((turn) => sentences(turn.content)))
  const lines = [...uniqueSentences].map((one) => one + '。')
  const attempt = officersTurns.length - 1
  if (letter) return MARK + letters[letter](lines, attempt).join('\n')
  return MARK + openings[attempt % openings.length] + (lines.join('') || '请先说明要写的内容。')
}
