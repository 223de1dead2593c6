import { expect, it } from 'vitest'
import { filledText, fillIn, newFramingQuestions, framingIndex, questionSentence } from './inquiryFrame'
import { partsOf } from './sentence'

const read = (question: string) =>
  partsOf(questionSentence(question))
    .map((part) => part.text)
    .join('')

it('the text that was filled into a question can be read back, whatever characters it has', () => {
  const caseName = ''
  const [first, , third, closing] = newFramingQuestions('青穗市农业农村局', caseName)
  for (const text of ['某局', 'a}b${c}\n<b>&"100%"']) {
    const asked = fillIn(first.question, text)
    expect(filledText(asked)).toBe(text)
    expect(read(asked)).toBe(
      `我们是${text}执法人员（出示执法证件），已向你出示了我们的执法证件。你是否看清楚？`,
    )
    expect(framingIndex(asked)).toBe(0)
  }
  // The third question has no place for a text.
  expect(fillIn(third.question, 'x')).toBe(third.question)
  // The closing question stores a key of `waysToRead`: 2 is 已向你宣读.
  expect(read(fillIn(closing.question, '2'))).toContain('以上是本次询问情况记录，已向你宣读。如果')
})

it('leaves an officer’s own questions alone', () => {
  // The first has the mark of a filled gap, the second begins like a framing question.
  for (const question of ['价格是${5}吗？', '我们是老朋友吗？']) {
    expect(framingIndex(question)).toBeUndefined()
    expect(read(question)).toBe(question)
  }
})
