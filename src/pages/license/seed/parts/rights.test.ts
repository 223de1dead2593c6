import { expect, test } from 'vitest'
import { isEnd, isGrant, isAffairWith, type AffairField } from './rights'

const allFields: AffairField[] = ['state', 'owner', 'change', 'reason']

test.each([
  ['4', '品种权的终止', ['state', 'owner', 'reason']],
  ['4', '代理人变更', ['state', 'change']],
  ['4', '品种权转让', ['owner', 'change']],
  ['4', '申请人撤回申请', ['state', 'owner', 'reason']],
  ['4', undefined, []],
  ['2', '品种权的终止', []],
])('an announcement of type %s about %s', (typeCode, pubType, shown) => {
  expect(allFields.filter((field) => isAffairWith({ typeCode, pubType }, field))).toEqual(shown)
})

test('codes may arrive as numbers', () => {
  expect([
    isGrant({ typeCode: 2 as never }),
    isEnd({ typeCode: 4 as never, pubType: '品种权的终止' }),
  ]).toEqual([true, true])
})
