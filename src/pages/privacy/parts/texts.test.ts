import { expect, test } from 'vitest'
import { numeral } from './legalText'
import { privacyPolicy } from './privacyPolicy'
import { userAgreement } from './userAgreement'

test('both texts are whole, and name the app and the service number', () => {
  const agreement = userAgreement('Vantelo')
  const policy = privacyPolicy('Vantelo', '0800-1')
  for (const { sections } of [agreement, policy])
    for (const { heading, paragraphs } of sections) expect(heading && paragraphs.length).toBeTruthy()
  expect(JSON.stringify(agreement)).toContain('Vantelo')
  expect(JSON.stringify(policy)).toContain('0800-1')
  expect([1, 10, 12].map(numeral)).toEqual(['一', '十', '十二'])
})
