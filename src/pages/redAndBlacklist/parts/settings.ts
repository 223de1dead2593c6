import type { RedBlackSetting, RedBlackSettingRow } from '@/api/redBlackList'

/** A rule as the officer edits it. */
export interface EditedRow extends RedBlackSettingRow {
  /** The credit level as a number of stars. A rule of type `COUNT` has none, and never shows this field. */
  Lv: number
  /**
   * Consecutive inspections; text once somebody has typed it. A rule of type `LEVEL` has none, and never shows this
   * field.
   */
  frequency: number | string
  selectedState: boolean
}

/**
 * What a rule asks for, in its `settingType`: a credit level, a number of inspections, either of them, or both.
 */
export const LEVEL = 1
export const COUNT = 2
export const EITHER = 3
export const BOTH = 4

type Conditions = { threshold: number | string }[]

const conditionsOf = (row: RedBlackSettingRow) =>
  row.ruleList.map(({ rule }) => JSON.parse(rule) as Conditions)

/** The condition with the number of inspections. A condition with a level stands before it. */
function countOf(row: RedBlackSettingRow, rules: Conditions[]) {
  // If either condition is enough, each is a rule of its own.
  if (row.settingType === EITHER) return rules[1][0]
  // If both must hold, they stand in one rule.
  if (row.settingType === BOTH) return rules[0][1]
  return rules[0][0]
}

function toEdited(row: RedBlackSettingRow): EditedRow {
  const rules = conditionsOf(row)
  return {
    ...row,
    Lv: Number(rules[0][0].threshold),
    frequency: countOf(row, rules).threshold,
    selectedState: row.status === 1,
  }
}

/** The row with the officer's thresholds in its stored rules. */
function toStored(row: EditedRow): EditedRow {
  const rules = conditionsOf(row)
  if (row.settingType !== COUNT) rules[0][0].threshold = row.Lv
  if (row.settingType !== LEVEL) countOf(row, rules).threshold = row.frequency
  return { ...row, ruleList: row.ruleList.map((rule, i) => ({ ...rule, rule: JSON.stringify(rules[i]) })) }
}

export function settingsToEdit(settings: RedBlackSetting): RedBlackSetting<EditedRow> {
  return {
    ...settings,
    redSetting: settings.redSetting.map(toEdited),
    blackSetting: settings.blackSetting.map(toEdited),
  }
}

export function settingsToSend(settings: RedBlackSetting<EditedRow>): RedBlackSetting<EditedRow> {
  return {
    ...settings,
    redSetting: settings.redSetting.map(toStored),
    blackSetting: settings.blackSetting.map(toStored),
  }
}

/**
 * After `changed` was switched on, switches the list's other rules off: one may be enabled at most. The switches are
 * also written into `status`, which is stored.
 */
export function keepAtMostOneEnabled(rows: EditedRow[], changed: EditedRow) {
  for (const row of rows) {
    if (row !== changed && changed.selectedState) row.selectedState = false
    row.status = row.selectedState ? 1 : 0
  }
}
