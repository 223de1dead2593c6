import { choice, gap, type Sentence } from './sentence'

/**
 * Every inquiry begins with three questions and ends with a fourth. They are stored as they were asked; what
 * was filled into one stands between "${" and "}".
 */
const framing = [
  {
    before: '我们是',
    after: '执法人员（出示执法证件），已向你出示了我们的执法证件。你是否看清楚？',
    answer: '是的，我看清楚了。',
  },
  {
    before: '我们依法就',
    after:
      '的有关问题进行调查，请你予以配合。依照法律规定，你有陈述和申辩的权利。如果你认为调查人员与本案有直接利害关系，可以申请其回避，你是否申请调查人员回避？',
    answer: '不申请调查人员回避。',
  },
  { before: '你应当如实回答询问，并协助调查，不得阻挠。你是否明白？', answer: '明白。' },
  {
    before: '以上是本次询问情况记录，',
    after: '。如果与你所述一致,请签名、盖章或者按指印;如果有错误或遗漏你可以更正或者补充。',
    answer: '好的。',
  },
]

export const CLOSING_INDEX = 3

/** How the record was checked by who was asked. */
export const recordChecks = { 1: '请核对', 2: '已向你宣读' }

export function newFramingQuestions(unit: string, caseName: string) {
  const filled = [unit, caseName, undefined, '1']
  return framing.map(({ before, after = '', answer }, i) => ({
    question: before + (filled[i] === undefined ? '' : `\${${filled[i]}}`) + after,
    answer,
  }))
}

/** Which of the four a question is; undefined for what an officer thought of himself. */
export function framingIndex(question: string) {
  const place = framing.findIndex(({ before, after }) =>
    after ? question.startsWith(before + '${') : question === before,
  )
  return place < 0 ? undefined : place
}

/** What somebody typed may hold a "}" itself, the fixed words never do. */
function parts(question: string) {
  const [start, end] = [question.indexOf('${'), question.lastIndexOf('}')]
  if (start < 0 || end < start + 2) return undefined
  return {
    before: question.slice(0, start),
    filled: question.slice(start + 2, end),
    after: question.slice(end + 1),
  }
}

export const filledText = (question: string) => parts(question)?.filled ?? ''

export function fillIn(question: string, text: string) {
  const known = parts(question)
  return known ? `${known.before}\${${text}}${known.after}` : question
}

/** It was asked before the case had a name. */
export const lacksCaseName = (question: string) => framingIndex(question) === 1 && !filledText(question)

export function questionSentence(question: string): Sentence {
  const place = framingIndex(question)
  const known = place === undefined ? undefined : parts(question)
  if (!known) return [question]
  const { before, filled, after } = known
  const check = recordChecks[filled as unknown as keyof typeof recordChecks] ?? filled
  return [before, place === CLOSING_INDEX ? choice('check', check) : gap('filled', filled), after]
}
