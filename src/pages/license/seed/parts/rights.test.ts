import { expect, test } from 'vitest'
import { isEnd, isGrant, affairShows, type AffairField } from './rights'

const allFields: AffairField[] = ['state', 'owner', 'change', 'reason']
// The types of announcements that grant a right, and that report what happened to it later.
const GRANT = '2'
const AFFAIR = '4'

test.each([
  [AFFAIR, '品种权的终止', ['state', 'owner', 'reason']],
  [AFFAIR, '代理人变更', ['state', 'change']],
  [AFFAIR, '品种权转让', ['owner', 'change']],
  [AFFAIR, '申请人撤回申请', ['state', 'owner', 'reason']],
  [AFFAIR, undefined, []],
  [GRANT, '品种权的终止', []],
])('an announcement of type %s about %s shows the fields %j', (typeCode, pubType, shown) => {
  expect(allFields.filter((field) => affairShows({ typeCode, pubType }, field))).toEqual(shown)
})

test('an announcement is recognised if its type arrives as a number', () => {
  expect(isGrant({ typeCode: Number(GRANT) as never })).toBe(true)
  expect(isEnd({ typeCode: Number(AFFAIR) as never, pubType: '品种权的终止' })).toBe(true)
})
