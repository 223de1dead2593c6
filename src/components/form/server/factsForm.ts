import type { FactsProduct, FactsVariable, FactsVariableType } from '@/api/case/factsForm'
import type { Control, ServerField } from './fields'

/** The form from whose answers the back end composes the facts of a decision. */

const everywhere: Partial<Record<FactsVariableType, Control>> = {
  text: 'text',
  lawEhavior: 'text',
  textarea: 'multiline',
  location: 'place',
  radio: 'one',
  checkbox: 'several',
  select: 'picked',
  selectText: 'picked',
}
const atTop: typeof everywhere = {
  ...everywhere,
  date1: 'datetime',
  date2: 'datetime',
  date3: 'month',
  product: 'own',
  productArray: 'own',
}
const inGroup: typeof everywhere = { ...everywhere, date2: 'date' }

/** What is answered with products; `picked` names the last one. */
export interface ProductAnswer {
  several: boolean
  picked: string
  products: FactsProduct[]
}

/** Instead of an id: the product that came with the form. */
export const CAME_WITH_FORM = 'id'

const isPicked = (product: FactsProduct | undefined) => !!product && Object.keys(product).length > 0

/** A form as it arrived, ready to be answered. */
export const prepared = (variables: FactsVariable[]): FactsVariable[] =>
  variables.map((one) => ({
    ...one,
    // The place of an option may come as a text.
    ...(['select', 'selectText'].includes(one.type) && one.value && { value: Number(one.value) }),
    ...(one.type === 'product' &&
      (isPicked(one.product)
        ? { product: { ...one.product, open: false }, value: CAME_WITH_FORM }
        : { product: {} })),
    ...(one.type === 'productArray' && { productList: one.productList ?? [] }),
    ...(one.children && { children: prepared(one.children) }),
  }))

function valueOf({ type, value, valueList = [], product, productList = [] }: FactsVariable) {
  if (type === 'checkbox') return valueList.filter((one) => one.checked === 'true').map((one) => one.value)
  if (type === 'product' || type === 'productArray') {
    const products = type === 'productArray' ? productList : isPicked(product) ? [product!] : []
    return { several: type === 'productArray', picked: String(value ?? ''), products } satisfies ProductAnswer
  }
  return value ?? ''
}

const otherOf = (key: string) => `${key}-other`

export const readFactsForm = (variables: FactsVariable[], controls = atTop, group = ''): ServerField[] =>
  variables.flatMap((variable, at) => {
    const { type, name, placeholder, valueList, children, status } = variable
    const key = group + at
    if (status !== 2) return []
    if (type === 'object') {
      const [first, ...others] = readFactsForm(children ?? [], inGroup, `${key}.`)
      return first ? [{ ...first, section: name }, ...others] : []
    }
    const control = controls[type]
    if (!control) return []
    const required = variable.required === 'Y'
    const field = { key, label: name, control, value: valueOf(variable), required, options: valueList }
    if (type !== 'selectText') return [{ ...field, placeholder: placeholder || undefined }]
    const last = (valueList ?? []).length - 1
    const other: ServerField = {
      key: otherOf(key),
      label: valueList?.[last]?.label ?? name,
      control: 'text',
      value: variable.text ?? '',
      placeholder: `请填写${name}`,
      required,
      when: { key, is: last },
    }
    return [field, other]
  })

/** The variables with their answers; those that aren't shown go back as they came. */
export const writeFactsForm = (
  variables: FactsVariable[],
  fields: ServerField[],
  group = '',
): FactsVariable[] =>
  variables.map((variable, at) => {
    const key = group + at
    const { type, children, valueList } = variable
    if (children) return { ...variable, children: writeFactsForm(children, fields, `${key}.`) }
    const field = fields.find((one) => one.key === key)
    if (!field) return variable
    if (type === 'checkbox') {
      const chosen = field.value as unknown[]
      return {
        ...variable,
        valueList: valueList?.map((one) => ({
          ...one,
          checked: chosen.includes(one.value) ? 'true' : 'false',
        })),
      }
    }
    if (type === 'product' || type === 'productArray') {
      const { picked, products } = field.value as ProductAnswer
      const given = type === 'product' ? { product: products[0] ?? {} } : { productList: products }
      return { ...variable, ...given, value: picked }
    }
    const other = fields.find((one) => one.key === otherOf(key))
    return {
      ...variable,
      value: field.value as string | number,
      ...(other && { text: String(other.value) }),
    }
  })

const details = ['brand', 'company', 'companyCode', 'productCode', 'spec', 'batch'] as const

/** What is wrong with one answer. Also those that aren't shown must have one. */
function faultOf(variable: FactsVariable) {
  const { type, name, value = '', text = '', valueList = [], product, productList = [] } = variable
  const required = variable.required === 'Y'
  const picks = type === 'select' || type === 'selectText'
  if (type === 'date1' && value && !String(value).includes(':')) return `请选择${name}的时间部分`
  if (required && picks && (value === 0 || value === '')) return `请选择${name}`
  if (required && type === 'selectText' && value === valueList.length - 1 && !text) return `请填写${name}`
  if (type === 'product') {
    if (required && !isPicked(product)) return `请选择${name}`
    if (!required && isPicked(product) && details.some((detail) => product![detail] === ''))
      return '请完善产品信息'
  }
  if (required && type === 'productArray' && !productList.length) return `请选择${name}`
  if (required && !value) return `请填写${name}`
  if (required && type === 'checkbox' && !valueList.some((one) => one.checked === 'true'))
    return `请选择${name}`
  return undefined
}

/** What is wrong first, and with which question; a group comes before what stands in it. */
export function factsFault(
  variables: FactsVariable[],
  group = '',
): { key: string; message: string } | undefined {
  for (const [at, variable] of variables.entries()) {
    const message = faultOf(variable)
    if (message) return { key: group + at, message }
    const within = factsFault(variable.children ?? [], `${group}${at}.`)
    if (within) return within
  }
  return undefined
}
