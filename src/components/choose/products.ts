import type { Product } from '@/api/product'
import type { FormField } from '@/components/form/fields'
import { documentKinds, type DocumentKindName } from '@/rules/documentKinds'
import { productLabels, quantityWithUnit, type ProductLabels } from '@/rules/products'
import { choose } from '@/stack'

/** What products are chosen or written down for. */
export type ProductUse =
  | 'sampling'
  | 'productConfirmation'
  | 'preservation'
  | 'sealDecision'
  /** The products of the case in hand, of either procedure. */
  | 'case'
  /** The product check of an inspection. */
  | 'check'
  /** A fine on the spot, or a question of the writing assistant: who asked goes on with the product. */
  | 'penalty'
  /** A row of a goods list, which its page keeps. */
  | 'goods'
  /** A licence's product, against which a case or an inspection is begun. */
  | 'licence'

/** Found in the library, typed by the officer, or standing where it belongs already. */
export type ProductSource = 'library' | 'typed' | 'stored'

/** A product in its form, with the quantities and ids that some uses have. */
export interface ProductRecord extends Product {
  number: string
  unit: string
  sampleNum: string
  sampleBaseNum: string
  pdtProductId?: string
  proofProductId?: string
  /** In a case of the simple procedure: its row there, the case, and its kind. */
  id?: string
  onsitePunishId?: string
  type?: number
  /** In an inspection. */
  productId?: string
  lawTypeId?: string
}

export interface ChoosesProduct {
  args: {
    use?: ProductUse
    /** Of the document or the inspection that the product goes into. */
    bookId?: string
    /** The family that is asked for, where the case in hand doesn't say it. */
    lawTypeCode?: string
    /** The same family, as inspections name it. */
    lawTypeId?: string
  }
  answer: ProductRecord
}

export interface EntersProduct {
  args: ChoosesProduct['args'] & {
    use: ProductUse
    source: ProductSource
    /** Of the product in the library or in its list. */
    id?: string
    /** "1": other records refer to it, so it is only shown. */
    fixed?: string
    /** The address of the licence record that it was read from. */
    licence?: string
  }
  /** A row that only its page has. */
  handed: Partial<ProductRecord>
  answer: ProductRecord
}

/** Where a confirmed product is kept, in this order. */
export type SaveTarget = 'library' | 'case' | 'document' | 'inspection'

type Key = Exclude<keyof ProductRecord, 'lawTypeCode' | `${string}Id`>

interface UseSettings {
  noun: string
  /** The search's title and placeholder where the noun doesn't say them. */
  search?: [title: string, placeholder: string]
  /** Whose products are searched; all of them unless said otherwise. */
  family?: 'case' | 'given'
  /** The search offers to type a product, where no list below it does. */
  types?: boolean
  /** A document says the same words of all families. */
  labels?: Partial<ProductLabels>
  /** What is asked beside the product itself. */
  quantityLabels?: Partial<Record<Key, string>>
  required: Key[]
  savedTo: SaveTarget[]
}

const ofDocument = {
  name: '产品名称',
  productCode: '产品许可证号',
  company: '生产单位',
  companyCode: '单位许可号',
  spec: '规格',
  batch: '生产日期(批号)',
}
const named: Key[] = ['name', 'productCode', 'company', 'spec']
const everywhere: SaveTarget[] = ['library', 'case', 'document']

export const isDocumentUse = (use: ProductUse): use is ProductUse & DocumentKindName => use in documentKinds

export const productUses: Record<ProductUse, UseSettings> = {
  sampling: {
    noun: '物品',
    family: 'case',
    labels: { ...ofDocument, name: '物品名称', spec: '物品规格' },
    quantityLabels: { sampleNum: '样品数量', sampleBaseNum: '样本基数' },
    required: [...named, 'companyCode', 'sampleNum', 'sampleBaseNum'],
    savedTo: everywhere,
  },
  productConfirmation: {
    noun: '产品',
    labels: ofDocument,
    required: [...named, 'companyCode'],
    savedTo: everywhere,
  },
  preservation: {
    noun: '物品',
    family: 'case',
    labels: ofDocument,
    quantityLabels: { number: '数量' },
    required: ['name', 'company', 'spec', 'number'],
    savedTo: everywhere,
  },
  sealDecision: {
    noun: '财物',
    labels: { ...ofDocument, name: '财物名称' },
    quantityLabels: { sampleNum: '数量' },
    required: ['name', 'company', 'spec'],
    savedTo: everywhere,
  },
  case: { noun: '产品', family: 'case', required: named, savedTo: ['library', 'case'] },
  check: {
    noun: '产品',
    search: ['选择产品', '产品名称'],
    family: 'given',
    types: true,
    required: named,
    savedTo: ['library', 'inspection'],
  },
  penalty: { noun: '产品', family: 'given', types: true, required: named, savedTo: ['library'] },
  goods: {
    noun: '物品',
    search: ['选择', '关键字搜索'],
    labels: { name: '物品名称' },
    quantityLabels: { number: '数量', unit: '单位' },
    required: [...named, 'number', 'unit'],
    savedTo: [],
  },
  licence: { noun: '产品', required: named, savedTo: ['library'] },
}

/** What documents say when something is missing, whatever they call it. */
const missingInDocument: Partial<Record<Key, string>> = {
  name: '请输入产品名称',
  company: '请输入标称生产单位',
  spec: '请输入产品规格',
  sampleNum: '请输入数量',
}

const quantities = ['sampleNum', 'sampleBaseNum', 'number'] as const

/** Quantities with the unit of the specification; a goods list has a field of its own for it. */
export function withUnits(record: ProductRecord, use: ProductUse, specBefore = record.spec): ProductRecord {
  if (use === 'goods') return record
  const written = quantities.map((key) => [key, quantityWithUnit(record[key], record.spec, specBefore)])
  return { ...record, ...Object.fromEntries(written) }
}

export const wholeNumberRule = {
  test: (text: string) => /^0*[1-9]\d*$/.test(text),
  message: '数量应为大于0的整数',
}
const hasNumber = { test: (text: string) => /\d/.test(text), message: '请输入数量' }

/**
 * The form of a product: its title, what to look at, and its fields in their order. `id` is that of the product
 * in the library or in its list.
 */
export function productForm(use: ProductUse, source: ProductSource, family = '', id = '') {
  const { noun, labels: own, quantityLabels: counts = {}, required } = productUses[use]
  const inDocument = isDocumentUse(use)
  const words: Partial<Record<Key, string>> = {
    ...productLabels(use === 'goods' ? '' : family),
    ...own,
    ...counts,
    ...(use === 'sealDecision' && source === 'library' && { company: '标称生产单位' }),
  }
  const missing = {
    ...(inDocument && missingInDocument),
    ...(!inDocument && family === '3' && { name: '产品通用名称' }),
    ...(use === 'goods' && { name: '请输入产品名称' }),
  } as typeof missingInDocument

  const line = <K extends Key>(key: K) => ({
    key,
    label: words[key]!,
    placeholder: `请输入${words[key]}`,
    required: required.includes(key) ? (missing[key] ?? `请输入${words[key]}`) : undefined,
  })
  // A keyboard without a point would make 25 of 2.5.
  const amount = use === 'goods' ? { kind: 'decimal', rules: [wholeNumberRule] } : { rules: [hasNumber] }
  const amounts = (Object.keys(counts) as Key[]).map((key) => ({
    ...line(key),
    ...(key !== 'unit' && amount),
  })) as FormField<ProductRecord>[]
  const fields: FormField<ProductRecord>[] = [
    line('name'),
    line('productCode'),
    line('brand'),
    line('company'),
    line('companyCode'),
    ...(inDocument ? [] : amounts),
    {
      ...line('spec'),
      kind: 'chosen',
      async fill(record) {
        const { spec: before } = record
        const spec = await choose('pages/comPages/checkPro/proSpec', { productId: id, spec: before })
        return spec === undefined ? undefined : withUnits({ ...record, spec }, use, before)
      },
    },
    { ...line('batch'), kind: 'slot' },
    ...(inDocument ? amounts : []),
  ]
  const typed = source === 'typed'
  return {
    title: typed ? `手动录入${noun}信息` : `${noun}信息确认`,
    notice: typed ? undefined : `请认真核对${noun === '产品' ? noun : '物品'}信息是否有误！`,
    fields,
  }
}

/** Opens the form; undefined when the officer leaves it without confirming. */
export function enterProduct(args: EntersProduct['args'], row?: Partial<ProductRecord>) {
  return isDocumentUse(args.use)
    ? choose('pages/comPages/checkPro/proConfirm', args, row)
    : choose('pages/comPages/checkPro/entryPro', args, row)
}
