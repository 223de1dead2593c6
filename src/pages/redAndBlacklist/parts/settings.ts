import type { RedBlackSetting, RedBlackSettingRow } from '@/api/redBlackList'

/** A rule as the officer edits it. */
export interface EditedRow extends RedBlackSettingRow {
  /** Stars. */
  Lv: number
  /** Consecutive inspections; text once somebody has typed it. */
  frequency: number | string
  selectedState: boolean
}

export const EITHER = 3
export const BOTH = 4

type Conditions = { threshold: number | string }[]

const conditions = (row: RedBlackSettingRow) => row.ruleList.map(({ rule }) => JSON.parse(rule) as Conditions)

/** Where a row keeps its count: level and count stand in two rules, or in one, or only one of them is there. */
function countOf(row: RedBlackSettingRow, rules: Conditions[]) {
  if (row.settingType === EITHER) return rules[1][0]
  return row.settingType === BOTH ? rules[0][1] : rules[0][0]
}

function edited(row: RedBlackSettingRow): EditedRow {
  const rules = conditions(row)
  return {
    ...row,
    Lv: Number(rules[0][0].threshold),
    frequency: countOf(row, rules).threshold,
    selectedState: row.status === 1,
  }
}

function written(row: EditedRow): EditedRow {
  const rules = conditions(row)
  if (row.settingType !== 2) rules[0][0].threshold = row.Lv
  if (row.settingType !== 1) countOf(row, rules).threshold = row.frequency
  return { ...row, ruleList: row.ruleList.map((rule, i) => ({ ...rule, rule: JSON.stringify(rules[i]) })) }
}

export function readSettings(given: RedBlackSetting): RedBlackSetting<EditedRow> {
  return {
    ...given,
    redSetting: given.redSetting.map(edited),
    blackSetting: given.blackSetting.map(edited),
  }
}

export function writeSettings(given: RedBlackSetting<EditedRow>): RedBlackSetting<EditedRow> {
  return {
    ...given,
    redSetting: given.redSetting.map(written),
    blackSetting: given.blackSetting.map(written),
  }
}

/** A list has one enabled rule at most. */
export function enable(rows: EditedRow[], chosen: EditedRow) {
  for (const row of rows) {
    if (row !== chosen && chosen.selectedState) row.selectedState = false
    row.status = row.selectedState ? 1 : 0
  }
}
