import { expect, it } from 'vitest'
import { withTwoDecimals, moneyWords } from './moneyWords'

it.each([
  ['', '零元整'],
  ['0', '零元整'],
  ['15.00', '壹拾伍元整'],
  ['200.00', '贰佰元整'],
  ['1005.00', '壹仟零伍元整'],
  ['1010.00', '壹仟零壹拾元整'],
  ['3000.50', '叁仟元伍角'],
  ['10.05', '壹拾元伍分'],
  ['2.01', '贰元壹分'],
  ['0.50', '伍角'],
  ['10000.00', '壹万元整'],
  ['1005000', '壹佰万伍仟元整'],
  ['100005000', '壹亿零伍仟元整'],
  ['100000005.00', '壹亿零伍元整'],
])('%s is %s', (amount, words) => expect(moneyWords(amount)).toBe(words))

it.each([
  ['200', '200.00'],
  ['200.', '200.00'],
  ['0.5', '0.50'],
  ['10.05', '10.05'],
  ['', ''],
])('%s is written %s', (typed, written) => expect(withTwoDecimals(typed)).toBe(written))
