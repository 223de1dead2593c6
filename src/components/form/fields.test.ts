/*
 * Runs tables of typed passwords and mobile numbers through the form's checks and its number
 * formatting.
 */
import { expect, it } from 'vitest'
import { firstError, numberText, passwordFields } from './fields'

const fields = passwordFields('密码', { first: { required: '请输入密码' } })

it.each([
  ['', '', '请输入密码'],
  ['a1b2c3d', '', '密码长度 8-16 位'],
  ['abcdefghi', '', '至少包含数字、字母、特殊字符中的两类'],
  // A blank isn't allowed. The app has no message of its own for that.
  ['nongye 2026', '', '至少包含数字、字母、特殊字符中的两类'],
  ['nongye1234', '', '不能出现 3 位及以上连续的数字、字母'],
  ['nongyeee26', '', '不能出现 3 位及以上连续的数字、字母'],
  ['Zhifa@2026', '', '请输入确认密码'],
  ['Zhifa@2026', 'Zhifa@2027', '两次密码不一致'],
  ['Zhifa@2026', 'Zhifa@2026', undefined],
])('password "%s", repeated "%s": %s', (password, rpassword, message) => {
  // The repeated password is checked only after the first one passes, so it can stay empty in the
  // rows before.
  expect(firstError(fields, { password, rpassword })?.message).toBe(message)
})

// The last number has twelve digits: none is cut off, so the third group shows five and the slip
// stays visible.
it.each([
  ['138', '138'],
  ['1380000', '138 0000'],
  ['+86 138-0000-0001', '138 0000 0001'],
  ['13 800 000 0019', '138 0000 00019'],
])('the mobile number %s is shown as %s, but without blanks in a field for digits', (typed, shown) => {
  expect(numberText(typed, 'mobile')).toBe(shown)
  expect(numberText(typed, 'digits')).toBe(shown.replaceAll(' ', ''))
})
