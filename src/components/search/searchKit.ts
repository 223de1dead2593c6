import type { QuickInputItem } from '@/api/license/hub'

export type { QuickInputItem }

export interface SearchTypeItem {
  id: number | string
  label: string
  checked?: boolean
}

/** A suggestion; whatever else the back end sends passes through. */
export interface ThinkHelpItem {
  label: string
  /** In kilometres. */
  distance?: number
  [more: string]: unknown
}

export interface SearchOption {
  id: string
  label: string
  checked: boolean
}

/** One tab of filters. */
export interface SearchOptionGroup {
  id: string
  label: string
  /** A choice is in force. */
  checked: boolean
  checkedName: string
  optionList: SearchOption[]
}

/** A caret at 0 counts as unknown: the text then goes to the end. */
export function insertAt(key: string, text: string, caret: number) {
  const at = caret || key.length
  return { key: key.slice(0, at) + text + key.slice(at), caret: at + text.length }
}

/** A row of chips in the filter panel; `key` is the parameter that the choice travels as. */
export interface FilterGroup {
  key: string
  title: string
  options: { id: string; label: string }[]
}
