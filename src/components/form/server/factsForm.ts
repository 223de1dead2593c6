import type { FactsProduct, FactsVariable, FactsVariableType } from '@/api/case/factsForm'
import type { Control, ServerField } from './fields'

/** The form from whose answers the back end composes the facts of a decision. */

const usualControls: Partial<Record<FactsVariableType, Control>> = {
  text: 'text',
  lawEhavior: 'text',
  textarea: 'multiline',
  location: 'place',
  radio: 'one',
  checkbox: 'several',
  select: 'picked',
  selectText: 'picked',
}
/** The controls of questions that stand by themselves. */
const topControls: typeof usualControls = {
  ...usualControls,
  date1: 'datetime',
  date2: 'datetime',
  date3: 'month',
  product: 'own',
  productArray: 'own',
}
/** The controls of questions in a group. Questions of other types aren't shown there. */
const groupControls: typeof usualControls = { ...usualControls, date2: 'date' }

export interface ProductAnswer {
  several: boolean
  /** The id of the product that was picked last. */
  picked: string
  products: FactsProduct[]
}

/** Stands in `picked` instead of an id, for a product that came with the form. */
export const CAME_WITH_FORM = 'id'

/** The `status` of a question that the officer is asked. */
const ASKED = 2

const isPicked = (product: FactsProduct | undefined) => !!product && Object.keys(product).length > 0

/** Completes a form as it arrived, so that it can be answered. */
export const prepareFactsForm = (variables: FactsVariable[]): FactsVariable[] =>
  variables.map(prepareVariable)

function prepareVariable(variable: FactsVariable): FactsVariable {
  const { type, value, product, productList, children } = variable
  const result = { ...variable }
  // The position of an option may come as a text.
  if ((type === 'select' || type === 'selectText') && value) result.value = Number(value)
  if (type === 'product') {
    const hasProduct = isPicked(product)
    // The product's details are folded until the officer opens them.
    result.product = hasProduct ? { ...product!, open: false } : {}
    if (hasProduct) result.value = CAME_WITH_FORM
  }
  if (type === 'productArray') result.productList = productList ?? []
  if (children) result.children = prepareFactsForm(children)
  return result
}

/** The answer as its control holds it. */
function valueOf({ type, value, valueList = [], product, productList = [] }: FactsVariable) {
  if (type === 'checkbox') return valueList.filter((one) => one.checked === 'true').map((one) => one.value)
  const picked = String(value ?? '')
  if (type === 'productArray') return { several: true, picked, products: productList } satisfies ProductAnswer
  if (type === 'product') {
    const products = isPicked(product) ? [product!] : []
    return { several: false, picked, products } satisfies ProductAnswer
  }
  return value ?? ''
}

/** The key of the text field for an answer that isn't among the options. */
const otherTextKey = (key: string) => `${key}-other`

/**
 * The questions that are shown. `group` begins the keys of questions that stand in a group. A draft finds its answers by
 * these keys, so they don't depend on a question's place: another act brings other questions.
 */
export const readFactsForm = (
  variables: FactsVariable[],
  controls = topControls,
  group = '',
): ServerField[] =>
  variables.flatMap((variable) => {
    const { id, type, name, placeholder, valueList, children, status } = variable
    const key = group + id
    if (status !== ASKED) return []
    if (type === 'object') {
      const [first, ...others] = readFactsForm(children ?? [], groupControls, `${key}.`)
      return first ? [{ ...first, section: name }, ...others] : []
    }
    const control = controls[type]
    if (!control) return []
    const required = variable.required === 'Y'
    const field = { key, label: name, control, value: valueOf(variable), required, options: valueList }
    if (type !== 'selectText') return [{ ...field, placeholder: placeholder || undefined }]
    // The last option stands for an answer of the officer's own.
    const last = (valueList ?? []).length - 1
    const other: ServerField = {
      key: otherTextKey(key),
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
  variables.map((variable) => {
    const { id, type, children, valueList } = variable
    const key = group + id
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
      const productFields = type === 'product' ? { product: products[0] ?? {} } : { productList: products }
      return { ...variable, ...productFields, value: picked }
    }
    const other = fields.find((one) => one.key === otherTextKey(key))
    return {
      ...variable,
      value: field.value as string | number,
      ...(other && { text: String(other.value) }),
    }
  })

/** The details of a product that are checked. Its name isn't. */
const details = ['brand', 'company', 'companyCode', 'productCode', 'spec', 'batch'] as const

/** Questions that aren't shown need an answer, too. */
function faultOf(variable: FactsVariable) {
  const { type, name, value = '', text = '', valueList = [], product, productList = [] } = variable
  const required = variable.required === 'Y'
  const isSelect = type === 'select' || type === 'selectText'
  if (type === 'date1' && value && !String(value).includes(':')) return `请选择${name}的时间部分`
  // The first option, 0, only asks the officer to choose.
  if (required && isSelect && (value === 0 || value === '')) return `请选择${name}`
  if (required && type === 'selectText' && value === valueList.length - 1 && !text) return `请填写${name}`
  if (type === 'product') {
    if (required && !isPicked(product)) return `请选择${name}`
    // A required question takes any product, and only that of an optional one must be complete. A detail counts as
    // missing if it is an empty text, not if it is undefined.
    const mustBeComplete = !required && isPicked(product)
    if (mustBeComplete && details.some((detail) => product![detail] === '')) return '请完善产品信息'
  }
  if (required && type === 'productArray' && !productList.length) return `请选择${name}`
  // A check box needs a `value`, too, which has to come with the form: ticks change only `valueList`.
  if (required && !value) return `请填写${name}`
  if (required && type === 'checkbox' && !valueList.some((one) => one.checked === 'true'))
    return `请选择${name}`
  return undefined
}

/** The first error, with the key of its question. A group is checked before the questions in it. */
export function factsFault(
  variables: FactsVariable[],
  group = '',
): { key: string; message: string } | undefined {
  for (const variable of variables) {
    const message = faultOf(variable)
    const key = group + variable.id
    if (message) return { key, message }
    const faultInGroup = factsFault(variable.children ?? [], `${key}.`)
    if (faultInGroup) return faultInGroup
  }
  return undefined
}
