import type { Control, ServerField, ServerOption } from './fields'

/** The form of a product or a licence of a case. It arrives as JSON with the row, and goes back as JSON. */

interface RowField {
  type: string
  name: string
  /** 1 ticked, 0 not ticked. Without it the field shows as ticked. Only the back end knows what a tick means. */
  isCheck?: number
  options: { defaultValue?: unknown; placeholder?: string; options?: ServerOption[] | null; type?: string }
}

const controls: Partial<Record<string, Control>> = {
  input: 'text',
  component_batch: 'batchNumber',
  number: 'decimal',
  checkbox: 'several',
  radio: 'one',
  select: 'picked',
  textarea: 'multiline',
}
const dates: Partial<Record<string, Control>> = { datetime: 'datetime', date: 'date', daterange: 'range' }

const controlOf = ({ type, options }: RowField) =>
  type === 'date' ? dates[options.type ?? 'date'] : controls[type]

/** The value as the control holds it. Lists arrive as JSON within the JSON, but are sent as lists. */
function valueOf(field: RowField) {
  const value = field.options.defaultValue ?? ''
  const control = controlOf(field)
  if (control !== 'several' && control !== 'range') return value
  const list = typeof value === 'string' && value ? (JSON.parse(value) as unknown) : value
  if (Array.isArray(list)) return list
  return control === 'several' ? [] : ''
}

const isEmpty = (value: unknown) => value === '' || (Array.isArray(value) && !value.length)

/** The fields of the form with the empty ones first, so that the officer sees what is missing. */
function emptyFirst(source: string) {
  const { list } = JSON.parse(source) as { list: RowField[] }
  const lines = list.map((field, index) => ({ field, key: String(index), value: valueOf(field) }))
  return [...lines.filter(({ value }) => isEmpty(value)), ...lines.filter(({ value }) => !isEmpty(value))]
}

export const readRowForm = (source: string): ServerField[] =>
  emptyFirst(source).flatMap(({ field, key, value }) => {
    const control = controlOf(field)
    if (!control) return []
    const { placeholder, options } = field.options
    // The app removes null from answers, but not from JSON within a text.
    const choices = options ?? undefined
    return [{ key, label: field.name, control, value, placeholder, options: choices, tick: field.isCheck }]
  })

/**
 * The form with the officer's changes, as JSON. The fields that were empty in `source` come first. Those of a kind that
 * the app doesn't know go back as they came.
 */
export function writeRowForm(source: string, fields: ServerField[]) {
  const list = emptyFirst(source).map(({ field, key }) => {
    const shownField = fields.find((one) => one.key === key)
    if (!shownField) return field
    return {
      ...field,
      isCheck: shownField.tick,
      options: { ...field.options, defaultValue: shownField.value },
    }
  })
  return JSON.stringify({ list })
}
