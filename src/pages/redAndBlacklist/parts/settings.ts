import type { RedBlackSetting, RedBlackSettingRow } from '@/api/redBlackList'

/** One of a list's rules, as the officer edits it. */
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

interface Condition {
  threshold: number | string
}

/** The alternatives of a rule, one of which is enough. Each is a list of conditions that must all be met. */
const alternativesOf = (row: RedBlackSettingRow) =>
  row.ruleList.map(({ rule }) => JSON.parse(rule) as Condition[])

/** The condition with the number of inspections. A condition with a level stands before it. */
function countCondition(row: RedBlackSettingRow, alternatives: Condition[][]) {
  if (row.settingType === EITHER) return alternatives[1][0]
  if (row.settingType === BOTH) return alternatives[0][1]
  return alternatives[0][0]
}

function toEdited(row: RedBlackSettingRow): EditedRow {
  const alternatives = alternativesOf(row)
  // A rule with a single condition gets its threshold in both fields, and shows only the one that fits.
  return {
    ...row,
    Lv: Number(alternatives[0][0].threshold),
    frequency: countCondition(row, alternatives).threshold,
    selectedState: row.status === 1,
  }
}

/** The rule with the officer's thresholds in its `ruleList`, which is what the back end reads. */
function toStored(row: EditedRow): EditedRow {
  const alternatives = alternativesOf(row)
  if (row.settingType !== COUNT) alternatives[0][0].threshold = row.Lv
  if (row.settingType !== LEVEL) countCondition(row, alternatives).threshold = row.frequency
  const ruleList = row.ruleList.map((stored, i) => ({ ...stored, rule: JSON.stringify(alternatives[i]) }))
  return { ...row, ruleList }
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
    const mustGiveWay = changed.selectedState && row !== changed
    if (mustGiveWay) row.selectedState = false
    row.status = row.selectedState ? 1 : 0
  }
}
