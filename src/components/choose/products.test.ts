/*
 * Checks the product form and its save targets against a table of everyone who opens it. Each
 * entry becomes one test: its use, source and law type go into `productForm`, and the title,
 * labels and targets that come out are flattened to strings and compared with the rest of the
 * entry. Nothing is saved here; the targets are read straight from `productUses`, so they depend
 * on the use but not on the source.
 */
import { expect, it } from 'vitest'
import { productForm, productUses, type ProductSource, type ProductUse } from './products'

/**
 * Fields and targets are joined by spaces, and their order counts. An empty `savedTo` means that
 * the product is saved nowhere by its form.
 */
type Line = [ProductUse, ProductSource, lawTypeCode: string, title: string, fields: string, savedTo: string]

/** Titles of the form: for a product that the officer confirms, and for one that he types. */
const CONFIRM = '产品信息确认'
const BY_HAND = '手动录入产品信息'

/** Fields of the form. */
const PESTICIDE = '农药名称* 登记证号* 商标 标称生产单位* 生产许可证号 产品规格* 生产日期/批号'
const DRUG = '通用名* 批准文号* 商标 企业名称* 企业许可证号 规格* 批次/生产日期'
/**
 * Holds for law types "2" and "4" alike, because goods take their labels without a law type. Their
 * quantities stand before the specification, while documents put them last.
 */
const GOODS = '物品名称* 登记证号* 商标 标称生产单位* 生产许可证号 数量* 单位* 产品规格* 生产日期/批号'
const SAMPLED =
  '物品名称* 产品许可证号* 商标 生产单位* 单位许可号* 物品规格* 生产日期(批号) 样品数量* 样本基数*'
const CONFIRMED = '产品名称* 产品许可证号* 商标 生产单位* 单位许可号* 规格* 生产日期(批号)'
/**
 * The two licence numbers have no mark here: a preservation requires only name, company,
 * specification and quantity.
 */
const PRESERVED = '产品名称* 产品许可证号 商标 生产单位* 单位许可号 规格* 生产日期(批号) 数量*'
/**
 * This quantity is `sampleNum`, not the `number` of a preservation, and may stay empty.
 */
const SEALED = '财物名称* 产品许可证号 商标 生产单位* 单位许可号 规格* 生产日期(批号) 数量'
/**
 * Only the company's label depends on the source, and only in a sealing.
 */
const SEALED_FROM_LIBRARY = SEALED.replace('生产单位', '标称生产单位')

/**
 * The order matters, since ids from the reply of one place are handed to the next.
 */
const TARGETS_OF_DOCUMENTS = 'library case document'

/**
 * Who opens the form of a product, and what the form then is: its title, its fields (a * marks those that may not stay
 * empty), and where the product is saved. "2" is the law type of pesticides, "4" that of veterinary drugs.
 */
const openers: Record<string, Line> = {
  'a licence record': ['licence', 'typed', '2', BY_HAND, PESTICIDE, 'library'],
  'an inspection, from the library': ['check', 'library', '4', CONFIRM, DRUG, 'library inspection'],
  'an inspection, by hand': ['check', 'typed', '2', BY_HAND, PESTICIDE, 'library inspection'],
  'a case, from the library': ['case', 'library', '2', CONFIRM, PESTICIDE, 'library case'],
  'a fine on the spot, from the library': ['penalty', 'library', '2', CONFIRM, PESTICIDE, 'library'],
  'the writing assistant, by hand': ['penalty', 'typed', '2', BY_HAND, PESTICIDE, 'library'],
  'a goods list, from the library': ['goods', 'library', '2', '物品信息确认', GOODS, ''],
  'a product of a case': ['case', 'stored', '4', CONFIRM, DRUG, 'library case'],
  'a case, by hand': ['case', 'typed', '2', BY_HAND, PESTICIDE, 'library case'],
  'a goods list, by hand': ['goods', 'typed', '4', '手动录入物品信息', GOODS, ''],
  'a row of a goods list': ['goods', 'stored', '4', '物品信息确认', GOODS, ''],
  'a sampling, from the library': ['sampling', 'library', '2', '物品信息确认', SAMPLED, TARGETS_OF_DOCUMENTS],
  'a product of a sampling': ['sampling', 'stored', '2', '物品信息确认', SAMPLED, TARGETS_OF_DOCUMENTS],
  'a sampling, by hand': ['sampling', 'typed', '2', '手动录入物品信息', SAMPLED, TARGETS_OF_DOCUMENTS],
  'a confirmation, from the library': [
    'productConfirmation',
    'library',
    '2',
    CONFIRM,
    CONFIRMED,
    TARGETS_OF_DOCUMENTS,
  ],
  'a product of a confirmation': [
    'productConfirmation',
    'stored',
    '2',
    CONFIRM,
    CONFIRMED,
    TARGETS_OF_DOCUMENTS,
  ],
  'a confirmation, by hand': ['productConfirmation', 'typed', '2', BY_HAND, CONFIRMED, TARGETS_OF_DOCUMENTS],
  'a preservation, from the library': [
    'preservation',
    'library',
    '2',
    '物品信息确认',
    PRESERVED,
    TARGETS_OF_DOCUMENTS,
  ],
  'a product of a preservation': [
    'preservation',
    'stored',
    '2',
    '物品信息确认',
    PRESERVED,
    TARGETS_OF_DOCUMENTS,
  ],
  'a preservation, by hand': [
    'preservation',
    'typed',
    '2',
    '手动录入物品信息',
    PRESERVED,
    TARGETS_OF_DOCUMENTS,
  ],
  'a sealing, from the library': [
    'sealDecision',
    'library',
    '2',
    '财物信息确认',
    SEALED_FROM_LIBRARY,
    TARGETS_OF_DOCUMENTS,
  ],
  'a product of a sealing': ['sealDecision', 'stored', '2', '财物信息确认', SEALED, TARGETS_OF_DOCUMENTS],
  'a sealing, by hand': ['sealDecision', 'typed', '2', '手动录入财物信息', SEALED, TARGETS_OF_DOCUMENTS],
}

it.each(Object.entries(openers))(
  'the form of a product for %s asks for what is needed there',
  (_, [use, source, lawTypeCode, title, fields, savedTo]) => {
    const form = productForm(use, source, lawTypeCode)
    // `required` holds a message or undefined, so a goods name becomes "物品名称*" and the brand plain
    // "商标".
    const shownFields = form.fields.map(({ label, required }) => label + (required ? '*' : '')).join(' ')
    expect([form.title, shownFields, productUses[use].savedTo.join(' ')]).toEqual([title, fields, savedTo])
    // Nobody is asked to check what he has just typed.
    expect(!!form.notice).toBe(source !== 'typed')
  },
)
