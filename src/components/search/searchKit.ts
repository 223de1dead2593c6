import type { QuickInputItem } from '@/api/license/hub'
import type { QuickInputSet } from '@/rules/quickInputSets'

export type { QuickInputItem }

/**
 * What a chip for quick input opens, by its `type`. A `label` opens nothing: the text of the chip itself is inserted.
 */
export const quickTypes = { label: 1, provinces: 2, years: 3, values: 4 }

/** Chips that each put a piece of text into the search bar. */
export interface QuickInput {
  /** The look-up whose chips these are. */
  chipsFor: QuickInputSet
  /** A chosen year is put into the search bar in parentheses. */
  yearInParentheses?: boolean
}

/** One of the choices to the left of the search bar, such as the kinds of a record. The chosen one is `checked`. */
export interface SearchTypeItem {
  id: number | string
  label: string
  checked?: boolean
}

/** A suggestion for the search. It keeps all fields that the back end sends with it. */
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
  /** Whether an option other than "all" is chosen. */
  checked: boolean
  /** The label of the chosen option. */
  checkedName: string
  optionList: SearchOption[]
}

/** A caret at 0 counts as unknown, and the text is added at the end. */
export function insertAt(searchKey: string, text: string, caret: number) {
  const index = caret || searchKey.length
  return {
    searchKey: searchKey.slice(0, index) + text + searchKey.slice(index),
    caret: index + text.length,
  }
}

/** A row of chips in the filter panel. `key` is the name of the parameter that sends the choice. */
export interface FilterGroup {
  key: string
  title: string
  options: { id: string; label: string }[]
}
