import type { AiFormItem } from '@/api/assistant'
import type { Control, ServerField } from './fields'

/** The form of a question of the writing assistant; its answer names the values by the models of the items. */

const controls: Record<AiFormItem['type'], Control> = {
  input: 'text',
  date: 'date',
  radio: 'one',
  checkbox: 'several',
  select: 'picked',
}

const controlOf = ({ type, options }: AiFormItem) => (options.type === 'daterange' ? 'range' : controls[type])

const choices = ({ options }: AiFormItem) => options.options ?? []

/** Ticks stand in a list as long as that of the choices. */
function valueOf(item: AiFormItem) {
  const { defaultValue } = item.options
  const list = Array.isArray(defaultValue) ? defaultValue : []
  if (item.type === 'checkbox')
    return choices(item).flatMap(({ value }, i) => (String(list[i]) === 'true' ? [value] : []))
  // The first choice is none that the officer made.
  if (item.type === 'select') return String(defaultValue ?? '') && Number(defaultValue)
  if (controlOf(item) === 'range') return list.length ? list : ''
  return defaultValue ?? ''
}

/** `control` draws the only item of a question that is more than a line. */
export const readAssistantForm = (items: AiFormItem[], control?: Control): ServerField[] =>
  items.map((item) => ({
    key: item.model,
    label: item.name,
    control: control ?? controlOf(item),
    value: valueOf(item),
    options: choices(item).map(({ value }) => ({ label: value, value })),
  }))

function heldValue(item: AiFormItem, value: unknown) {
  const ticked = value as string[]
  return item.type === 'checkbox'
    ? choices(item).map((one) => String(ticked.includes(one.value)))
    : (value as string)
}

function toldValue(item: AiFormItem, value: unknown) {
  if (item.type === 'checkbox') return (value as string[]).join(',')
  if (item.type === 'select') return choices(item)[value as number]?.value
  if (controlOf(item) !== 'range') return value
  const [start, end] = value as string[]
  return start ? `${start}至${end}` : undefined
}

/** What the items say, and the items themselves, so that they can be opened again as they were. */
export function assistantAnswer(items: AiFormItem[], fields: ServerField[]) {
  const values = new Map(fields.map(({ key, value }) => [key, value]))
  return {
    ...Object.fromEntries(items.map((item) => [item.model, toldValue(item, values.get(item.model))])),
    item: items.map((item) => ({
      ...item,
      options: { ...item.options, defaultValue: heldValue(item, values.get(item.model)) },
    })),
  }
}
