import { gap, plainGap, type Sentence } from './sentence'

/**
 * Every inquiry begins with the first three of these questions and ends with the fourth. They are stored as they were
 * asked: between `before` and `after` stands what was filled in, within "${" and "}".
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

/** The indexes in this list of the question that names the case, and of the last one. */
const CASE_INDEX = 1
export const CLOSING_INDEX = 3

/**
 * What is filled into the last question: whether the person questioned reads the record himself or had it read to him.
 */
export const waysToRead = { 1: '请核对', 2: '已向你宣读' }

/** The four questions for a new inquiry, with their usual answers. They name the officers' unit and the case. */
export function newFramingQuestions(unit: string, caseName: string) {
  // The third question has nothing to fill in. The last one takes a key of `waysToRead`.
  const texts = [unit, caseName, undefined, '1']
  return framing.map(({ before, after = '', answer }, index) => {
    const text = texts[index]
    const filled = text === undefined ? '' : `\${${text}}`
    return { question: before + filled + after, answer }
  })
}

/** Which of the four a question is, counted from 0; undefined for a question that an officer added. */
export function framingIndex(question: string) {
  const index = framing.findIndex(({ before, after }) =>
    after ? question.startsWith(before + '${') : question === before,
  )
  return index < 0 ? undefined : index
}

/** Splits a question around the text that was filled in; undefined if it has none. */
function partsAround(question: string) {
  const start = question.indexOf('${')
  // The last "}" ends the text: officers may type a "}" themselves, and the fixed words have none.
  const end = question.lastIndexOf('}')
  if (start < 0 || end < start + 2) return undefined
  return {
    before: question.slice(0, start),
    filled: question.slice(start + 2, end),
    after: question.slice(end + 1),
  }
}

export const filledText = (question: string) => partsAround(question)?.filled ?? ''

/** Replaces the text that was filled into a question. Questions without such a text stay as they are. */
export function fillIn(question: string, text: string) {
  const parts = partsAround(question)
  return parts ? `${parts.before}\${${text}}${parts.after}` : question
}

/** Whether this is the question that names the case, written when the case had no name yet. */
export const lacksCaseName = (question: string) =>
  framingIndex(question) === CASE_INDEX && !filledText(question)

/** A question as screens and papers show it. */
export function questionSentence(question: string): Exclude<Sentence, string> {
  const index = framingIndex(question)
  // An officer's own question may hold "${" by chance, and is shown as he typed it.
  const parts = index === undefined ? undefined : partsAround(question)
  if (!parts) return [question]
  const { before, filled, after } = parts
  if (index !== CLOSING_INDEX) return [before, gap('filled', filled), after]
  // Stored is a key of `waysToRead`, or a text from elsewhere, which is shown as it stands.
  const wayToRead = waysToRead[filled as unknown as keyof typeof waysToRead] ?? filled
  return [before, plainGap('check', wayToRead), after]
}
