import { expect, it } from 'vitest'
import { productAnswer, productLine, quantityWithUnit } from './products'

/** Codes of law types. */
const SEED = '1'
const DRUG = '4'
const FEED = '5'

it.each([
  ['3', '500ml/瓶x20瓶/箱', undefined, '3瓶'],
  ['3', '200g/袋×50袋/箱', undefined, '3袋'],
  ['3', '200g/袋，50袋/箱', undefined, '3袋'],
  ['1.5', '250g/袋', undefined, '1.5袋'],
  ['3箱', '500ml/瓶x20瓶/箱', undefined, '3箱'],
  ['3瓶', '250g/袋', '500ml/瓶', '3袋'],
  ['3箱', '250g/袋', '500ml/瓶', '3箱'],
  ['约3', '250g/袋', undefined, '约3'],
  ['3', '散装', undefined, '3'],
  ['', '250g/袋', undefined, ''],
])(
  'a quantity takes its unit from the packing, unless the officer typed another one: "%s" with %s (before: %s) becomes "%s"',
  (typed, spec, specBefore, quantity) => {
    expect(quantityWithUnit(typed, spec, specBefore)).toBe(quantity)
  },
)

it('a record describes a product in the words of its law type', () => {
  const drug = { lawTypeCode: DRUG, name: '阿莫西林', productCode: '兽药字1', company: '甲', spec: '50g/袋' }
  expect(productLine(drug)).toBe(
    '通用名：阿莫西林，批准文号：兽药字1，企业名称：甲，企业许可证号：，规格：50g/袋',
  )
  // An empty brand or batch is left out, unless `whole` is set. Any other empty field always keeps its label.
  expect(productLine({ ...drug, lawTypeCode: FEED, batch: '2026-3-1' }, { whole: true })).toBe(
    '产品名称：阿莫西林，登记证号：兽药字1，商标：，企业名称：甲，证号编号：，产品规格：50g/袋，生产日期/批号：2026-3-1',
  )
})

it('an answer to the writing assistant describes a product in the words of its law type', () => {
  const seed = { lawTypeCode: SEED, name: '川优6203', productCode: '川审稻2014004', spec: '1kg/袋' }
  expect(productAnswer(seed)).toBe(
    '品种名称：川优6203,审定登记编号：川审稻2014004,商标：,标称生产单位：,生产经营许可证号：,产品规格：1kg/袋',
  )
  expect(productAnswer({ ...seed, lawTypeCode: FEED, batch: '2026-3-1' })).toBe(
    '产品名称：川优6203,登记证号：川审稻2014004,商标：,企业名称：,证号编码：,产品规格：1kg/袋,生产日期/批号：2026-3-1',
  )
})
