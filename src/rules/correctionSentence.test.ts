import { expect, test } from 'vitest'
import { correctionSentences, type CorrectionWords } from './correctionSentence'
import { partsOf } from './sentence'

test.each([
  ['禾川省青穗市', '禾川省青穗市人民法院提起'],
  ['青穗市人民法院', '青穗市人民法院提起'],
  ['青穗铁路运输法院', '青穗铁路运输法院提起'],
])('a party can appeal to "%s"', (court, words) => {
  const notice = { refuseOrganizationProceeding: court } as CorrectionWords
  const [, appeal] = correctionSentences(notice, 1)
  const text = partsOf(appeal).map((part) => part.text)
  expect(text.join('')).toContain(`依法向${words}行政诉讼`)
})
