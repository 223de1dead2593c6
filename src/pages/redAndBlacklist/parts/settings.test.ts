import { expect, it } from 'vitest'
import type { RedBlackSettingRow } from '@/api/redBlackList'
import { keepAtMostOneEnabled, settingsToEdit, settingsToSend } from './settings'

const row = (settingType: number, ...rules: object[][]): RedBlackSettingRow => ({
  settingType,
  status: settingType === 1 ? 1 : 0,
  ruleList: rules.map((rule) => ({ rule: JSON.stringify(rule) })),
})
const level = { kind: 'level', threshold: 4 }
const count = { kind: 'count', threshold: 3 }

it('changes the thresholds of a rule and nothing else in it', () => {
  const given = [row(1, [level]), row(2, [count]), row(3, [level], [count]), row(4, [level, count])]
  const form = settingsToEdit({ redSetting: given, blackSetting: [] })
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

it('leaves one rule of a list enabled, or none', () => {
  const { redSetting } = settingsToEdit({ redSetting: [row(1, [level]), row(2, [count])], blackSetting: [] })
  redSetting[1].selectedState = true
  keepAtMostOneEnabled(redSetting, redSetting[1])
  expect(redSetting.map((one) => one.status)).toEqual([0, 1])
  redSetting[1].selectedState = false
  keepAtMostOneEnabled(redSetting, redSetting[1])
  expect(redSetting.map((one) => one.status)).toEqual([0, 0])
})
