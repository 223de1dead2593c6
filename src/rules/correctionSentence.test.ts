import { expect, test } from 'vitest'
import { PERSON } from './checkObject'
import { correctionSentences, type CorrectionWords } from './correctionSentence'
import { partsOf } from './sentence'

test.each([
  ['禾川省青穗市', '禾川省青穗市人民法院'],
  ['青穗市人民法院', '青穗市人民法院'],
  ['青穗铁路运输法院', '青穗铁路运输法院'],
])('the notice names the court in full if the officer wrote "%s"', (court, fullName) => {
  const notice = { refuseOrganizationProceeding: court } as CorrectionWords
  const [, appeal] = correctionSentences(notice, PERSON)
  const text = partsOf(appeal).map((part) => part.text)
  expect(text.join('')).toContain(`依法向${fullName}提起行政诉讼`)
})
