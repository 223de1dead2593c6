import { expect, test } from 'vitest'
import { numeral } from './legalText'
import { privacyPolicy } from './privacyPolicy'
import { userAgreement } from './userAgreement'

test('every section that the officer agrees to has a heading and paragraphs', () => {
  for (const { sections } of [userAgreement('Vantelo'), privacyPolicy('Vantelo', '0800-1')])
    for (const { heading, paragraphs } of sections) expect(heading && paragraphs.length).toBeTruthy()
})

test('the agreement names the app, and the privacy policy the number of the service', () => {
  expect(JSON.stringify(userAgreement('Vantelo'))).toContain('Vantelo')
  expect(JSON.stringify(privacyPolicy('Vantelo', '0800-1'))).toContain('0800-1')
})

test('the sections are numbered in Chinese numerals', () => {
  expect([1, 10, 12].map(numeral)).toEqual(['一', '十', '十二'])
})
