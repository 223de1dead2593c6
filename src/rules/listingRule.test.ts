import { expect, it } from 'vitest'
import { listingRuleText } from './listingRule'

const conditions = (...thresholds: (number | string)[]) => ({
  rule: JSON.stringify(thresholds.map((threshold) => ({ threshold }))),
})

it.each([
  ['the credit level', 1, [conditions(4.5)], 'red', '信用等级≥4.5星'],
  ['inspections in a row', 2, [conditions('3')], 'black', '连续3次检查均有违法行为'],
  [
    'either of the two',
    3,
    [conditions(2), conditions(3)],
    'black',
    '信用等级≤2星，或者连续3次检查均有违法行为',
  ],
  ['both together', 4, [conditions(5, 3)], 'red', '信用等级≥5星，且连续3次检查均无违法行为'],
] as const)('the rule of a red or black list in words: by %s', (_, settingType, ruleList, list, text) => {
  expect(listingRuleText({ settingType, ruleList: [...ruleList] }, list)).toBe(text)
})
