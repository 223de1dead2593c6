import type { AiFormItem } from '@/api/assistant'
import type { Control, ServerField } from './fields'

/**
 * Turns a form of the writing assistant into fields that the app can show, and the officer's values into his answer.
 */

const controls: Record<AiFormItem['type'], Control> = {
  input: 'text',
  date: 'date',
  radio: 'one',
  checkbox: 'several',
  select: 'picked',
}

const controlOf = ({ type, options }: AiFormItem) => (options.type === 'daterange' ? 'range' : controls[type])

const choices = ({ options }: AiFormItem) => options.options ?? []

/** The value of an item as its control in the app holds it. */
function valueOf(item: AiFormItem) {
  const { defaultValue } = item.options
  const list = Array.isArray(defaultValue) ? defaultValue : []
  // Ticks arrive as a list of true and false, one for each choice.
  if (item.type === 'checkbox') {
    const ticked = choices(item).filter((_, index) => String(list[index]) === 'true')
    return ticked.map(({ value }) => value)
  }
  if (item.type === 'select') {
    // The control holds the position of the choice. As a number, an empty text would be 0, the first choice.
    const isEmpty = String(defaultValue ?? '') === ''
    return isEmpty ? '' : Number(defaultValue)
  }
  if (controlOf(item) === 'range') return list.length ? list : ''
  return defaultValue ?? ''
}

/**
 * The items of a question as the app shows them. `control` replaces the control of every item, for example by 'place'
 * when the assistant asks for an address.
 */
export const readAssistantForm = (items: AiFormItem[], control?: Control): ServerField[] =>
  items.map((item) => ({
    key: item.model,
    label: item.name,
    control: control ?? controlOf(item),
    value: valueOf(item),
    options: choices(item).map(({ value }) => ({ label: value, value })),
  }))

/** The value as the item itself holds it; the opposite of `valueOf()`. */
function itemValue(item: AiFormItem, value: unknown) {
  if (item.type !== 'checkbox') return value as AiFormItem['options']['defaultValue']
  const ticked = value as string[]
  return choices(item).map((one) => String(ticked.includes(one.value)))
}

/** The value in words, as the assistant writes with it. */
function valueText(item: AiFormItem, value: unknown) {
  if (item.type === 'checkbox') return (value as string[]).join(',')
  if (item.type === 'select') {
    const position = value as number
    return choices(item)[position]?.value
  }
  if (controlOf(item) !== 'range') return value
  const [start, end] = value as string[]
  return start ? `${start}至${end}` : undefined
}

/** The answers in words, and the items with their values, so that the form can be opened again as it was. */
export function assistantAnswer(items: AiFormItem[], fields: ServerField[]) {
  const values = new Map(fields.map(({ key, value }) => [key, value]))
  return {
    ...Object.fromEntries(items.map((item) => [item.model, valueText(item, values.get(item.model))])),
    item: items.map((item) => ({
      ...item,
      options: { ...item.options, defaultValue: itemValue(item, values.get(item.model)) },
    })),
  }
}
