import { expect, it } from 'vitest'
import type { FactsVariable } from '@/api/case/factsForm'
import { CAME_WITH_FORM, factsFault, prepareFactsForm, readFactsForm, writeFactsForm } from './factsForm'
import { readRowForm, writeRowForm } from './rowForm'

it('the form of a product or a licence shows its empty fields first, and is sent back with all its fields', () => {
  const field = (type: string, defaultValue: unknown, more = {}) => ({
    type,
    name: type,
    // The app doesn't know this property. It has to come back all the same.
    unit: 'kept',
    options: { defaultValue, ...more },
  })
  const options = ['G1', 'R'].map((label) => ({ label, value: label }))
  // A service may write null for what is missing.
  const withoutOptions = { options: null }
  const source = JSON.stringify({
    list: [
      field('input', '张三', withoutOptions),
      field('checkbox', '["R"]', { options }),
      field('checkbox', '[]', { options }),
      field('date', '["2022-06-01","2028-06-01"]', { type: 'daterange' }),
      field('select', 0, { options }),
      // The app can't show a field of this type, and sends it back as it came.
      field('signature', 'unknown'),
      field('textarea', ''),
    ],
  })
  const fields = readRowForm(source)
  expect(fields.map(({ control, value }) => [control, value])).toEqual([
    ['several', []],
    ['multiline', ''],
    ['text', '张三'],
    ['several', ['R']],
    ['range', ['2022-06-01', '2028-06-01']],
    ['picked', 0],
  ])
  expect(fields[2].options).toBeUndefined()

  // The officer types another name, and takes away the tick beside it.
  const changed = fields.map((one) => (one.control === 'text' ? { ...one, value: '李四“&%#', tick: 0 } : one))
  // The two fields that were empty come first here, too.
  const { list } = JSON.parse(writeRowForm(source, changed))
  expect(list).toHaveLength(7)
  expect(list[2]).toEqual({ ...field('input', '李四“&%#', withoutOptions), isCheck: 0 })
  expect(list[3].options.defaultValue).toEqual(['R'])
  expect(list[6]).toEqual(field('signature', 'unknown'))
})

/** The `status` of a question: the officer is asked, or the question keeps the value that came with it. */
const ASKED = 2
const NOT_ASKED = 1

const variable = (type: FactsVariable['type'], more: Partial<FactsVariable> = {}): FactsVariable => ({
  id: type,
  name: '名称',
  type,
  status: ASKED,
  required: 'Y',
  ...more,
})
const valueList = ['请选择', '门店', '其他'].map((label, value) => ({ label, value }))
const SHOP = 1
/** With this option the officer types an answer of his own. */
const OTHER = 2

it('writes answers into the form of the facts, also in groups, and leaves hidden questions as they came', () => {
  const form = prepareFactsForm([
    variable('text', { value: 'a' }),
    variable('text', { id: 'hidden', value: 'hidden', status: NOT_ASKED }),
    // Within a group, a question of the type "date1" isn't shown.
    variable('object', { children: [variable('date1'), variable('selectText', { valueList, value: 0 })] }),
    variable('checkbox', { valueList, value: 'any' }),
    variable('product', { product: { name: '敌敌畏' } }),
  ])
  const fields = readFactsForm(form)
  expect(fields.map(({ key, section }) => [key, section])).toEqual([
    ['text', undefined],
    ['object.selectText', '名称'],
    ['object.selectText-other', undefined],
    ['checkbox', undefined],
    ['product', undefined],
  ])
  const answers: Record<string, unknown> = {
    text: 'b',
    'object.selectText': OTHER,
    'object.selectText-other': '仓库',
    checkbox: [SHOP],
  }
  const written = writeFactsForm(
    form,
    fields.map((field) => ({ ...field, value: answers[field.key] ?? field.value })),
  )
  expect(written[0].value).toBe('b')
  expect(written[1]).toEqual(form[1])
  expect(written[2].children![1]).toMatchObject({ value: OTHER, text: '仓库' })
  expect(written[3].valueList!.map((one) => one.checked)).toEqual(['false', 'true', 'false'])
  expect(written[4]).toMatchObject({ value: CAME_WITH_FORM, product: { name: '敌敌畏', open: false } })
})

const productWithoutDetails = {
  name: '敌敌畏',
  brand: '',
  company: '',
  companyCode: '',
  productCode: '',
  spec: '',
  batch: '',
}

it.each<[message: string, question: FactsVariable]>([
  // A question that isn't shown needs an answer, too.
  ['请填写名称', variable('text', { status: NOT_ASKED })],
  ['nothing', variable('text', { required: 'N' })],
  ['请选择名称的时间部分', variable('date1', { value: '2026-05-03' })],
  ['nothing', variable('date1', { value: '2026-05-03 09:30' })],
  ['请选择名称', variable('select', { value: 0, valueList })],
  ['请填写名称', variable('selectText', { value: OTHER, valueList })],
  ['nothing', variable('selectText', { value: SHOP, valueList })],
  ['请选择名称', variable('product', { product: {} })],
  // Only the product of an optional question must have its details.
  ['nothing', variable('product', { product: productWithoutDetails, value: CAME_WITH_FORM })],
  [
    '请完善产品信息',
    variable('product', { product: productWithoutDetails, value: CAME_WITH_FORM, required: 'N' }),
  ],
  ['请选择名称', variable('productArray', { productList: [], value: '7' })],
  // A check box needs a tick, and also a `value`, which comes with the form.
  ['请填写名称', variable('checkbox', { valueList })],
  ['请选择名称', variable('checkbox', { valueList, value: 'any' })],
  ['请填写名称', variable('object', { required: 'N', children: [variable('text')] })],
])('the officer is told about his answer: %s', (message, question) => {
  expect(factsFault([question])?.message ?? 'nothing').toBe(message)
})
