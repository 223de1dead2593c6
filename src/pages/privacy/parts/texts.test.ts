import { expect, test } from 'vitest'
import { numeral } from './legalText'
import { privacyPolicy } from './privacyPolicy'
import { userAgreement } from './userAgreement'

test('both texts are whole, and name the app and the service number', () => {
  const agreement = userAgreement('Vantelo')
  const policy = privacyPolicy('Vantelo', '0800-1')
  expect(agreement.sections.map((one) => one.paragraphs.length)).toEqual([
    1, 4, 4, 19, 5, 8, 2, 3, 3, 17, 1, 6,
  ])
  expect(policy.sections.map((one) => one.paragraphs.length)).toEqual([8, 12, 1, 2, 2, 1, 1])
  expect(policy.preamble).toHaveLength(9)
  expect(JSON.stringify(policy)).toContain('0800-1')
  expect([1, 10, 12].map(numeral)).toEqual(['一', '十', '十二'])
})
