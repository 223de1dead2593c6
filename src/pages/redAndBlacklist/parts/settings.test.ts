/*
 * Checks the way of a rule from the back end to the officer and back: `settingsToEdit` opens the
 * stored rules, the test changes fields as the screen would, and `settingsToSend` writes them into
 * the JSON text of `ruleList`. The switches are checked apart from that, through `status`.
 */
import { expect, it } from 'vitest'
import type { RedBlackSettingRow } from '@/api/redBlackList'
import { BOTH, COUNT, EITHER, keepAtMostOneEnabled, LEVEL, settingsToEdit, settingsToSend } from './settings'

/** A rule as the back end stores it. It holds for a party that meets all conditions of one of the lists. */
const storedRule = (settingType: number, ...conditionLists: object[][]): RedBlackSettingRow => ({
  settingType,
  // Of the rules in these tests, only that for the level is enabled.
  status: settingType === LEVEL ? 1 : 0,
  ruleList: conditionLists.map((conditions) => ({ rule: JSON.stringify(conditions) })),
})
const level = { kind: 'level', threshold: 4 }
const count = { kind: 'count', threshold: 3 }

it('an officer changes the thresholds of a rule and nothing else in it', () => {
  const storedRules = [
    storedRule(LEVEL, [level]),
    storedRule(COUNT, [count]),
    storedRule(EITHER, [level], [count]),
    storedRule(BOTH, [level, count]),
  ]
  const form = settingsToEdit({ redSetting: storedRules, blackSetting: [] })
  // Each rule gets both values, even one that uses a single threshold. So the level of 3.5 must
  // not end up in the rule of type `COUNT`, nor the '6' in that of type `LEVEL`.
  for (const one of form.redSetting) Object.assign(one, { Lv: 3.5, frequency: '6' })
  const changed = { level: { ...level, threshold: 3.5 }, count: { ...count, threshold: '6' } }
  expect(
    settingsToSend(form).redSetting.map((one) => one.ruleList.map(({ rule }) => JSON.parse(rule))),
  ).toEqual([
    [[changed.level]],
    [[changed.count]],
    [[changed.level], [changed.count]],
    [[changed.level, changed.count]],
  ])
})

it('an officer can enable only one rule of a list at a time', () => {
  const storedRules = [storedRule(LEVEL, [level]), storedRule(COUNT, [count])]
  const { redSetting } = settingsToEdit({ redSetting: storedRules, blackSetting: [] })
  // For a moment both rules are on, as the level rule began with status 1.
  redSetting[1].selectedState = true
  keepAtMostOneEnabled(redSetting, redSetting[1])
  expect(redSetting.map((one) => one.status)).toEqual([0, 1])
  // Switching off the last enabled rule doesn't bring the earlier one back.
  redSetting[1].selectedState = false
  keepAtMostOneEnabled(redSetting, redSetting[1])
  expect(redSetting.map((one) => one.status)).toEqual([0, 0])
})
