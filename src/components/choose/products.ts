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
  /** The products of the open case: an investigation or a fine on the spot. */
  | 'case'
  /** The product check of an inspection. */
  | 'check'
  /**
   * A fine on the spot in its older form, or an answer to the assistant. The page that asked for the product puts it
   * there.
   */
  | 'penalty'
  /** A row of a goods list, which its page keeps. */
  | 'goods'
  /** The product of a licence record. The officer goes on to begin a case or an inspection about it. */
  | 'licence'

/**
 * Where the product in the form comes from: the library, the officer's typing or a licence (both 'typed'), or the list
 * that has it already ('stored', although a goods list may not be saved yet).
 */
export type ProductSource = 'library' | 'typed' | 'stored'

/** A product as its form has it, with the quantities and ids that only some uses have. */
export interface ProductRecord extends Product {
  number: string
  unit: string
  sampleNum: string
  sampleBaseNum: string
  /** The product's id in the library. */
  pdtProductId?: string
  /** The product's id in the case. Documents name the product by it. */
  proofProductId?: string
  /** The id of the product's row in a case or a sealing decision. */
  id?: string
  /** Only in a fine on the spot: the id of the fine. */
  onsitePunishId?: string
  /** Only in a fine on the spot: 2 if the product came with a licence. */
  type?: number
  /** Only in an inspection. */
  productId?: string
  lawTypeId?: string
}

export interface ChoosesProduct {
  args: {
    use?: ProductUse
    /** The id of the document or inspection to which the product is added. */
    bookId?: string
    /** The law type whose products are searched, if the open case doesn't name it. */
    lawTypeCode?: string
    /** The id of the same law type, which inspections take beside its code. */
    lawTypeId?: string
  }
  answer: ProductRecord
}

export interface EntersProduct {
  args: ChoosesProduct['args'] & {
    use: ProductUse
    source: ProductSource
    /** The product's id in the library, or in the list that has it. */
    id?: string
    /** "1": the form only shows the product, because its list can't be changed now. */
    fixed?: string
    /** The app's address of the licence page from which the officer came. It only tells drafts apart. */
    licence?: string
  }
  /** A row of a goods list, perhaps stored already: the opening page keeps it and saves it with the list. */
  handed: Partial<ProductRecord>
  answer: ProductRecord
}

export type SaveTarget = 'library' | 'case' | 'document' | 'inspection'

/** The fields of a product that its form can show. */
type ProductField = Exclude<keyof ProductRecord, 'lawTypeCode' | `${string}Id`>

interface UseSettings {
  /** The word for the products in titles. */
  noun: string
  /** Title and placeholder of the search, if they aren't made from the noun. */
  search?: [title: string, placeholder: string]
  /**
   * The law type whose products are searched: that of the open case, or the one in the page's address. All, if
   * missing.
   */
  searchedLawType?: 'case' | 'given'
  /** The search offers to type a product, because no page below it does. */
  offersTyping?: boolean
  /** Labels that replace those of the law type. Documents use the same labels for all law types. */
  labels?: Partial<ProductLabels>
  /** The quantities that the form asks for, with their labels. */
  quantityLabels?: Partial<Record<ProductField, string>>
  required: ProductField[]
  /**
   * The places in which a confirmed product is saved, in this order. Exception: a product that a fine on the spot
   * has already is changed only there, not in the library.
   */
  savedTo: SaveTarget[]
}

const documentLabels = {
  name: '产品名称',
  productCode: '产品许可证号',
  company: '生产单位',
  companyCode: '单位许可号',
  spec: '规格',
  batch: '生产日期(批号)',
}
const usuallyRequired: ProductField[] = ['name', 'productCode', 'company', 'spec']
const targetsOfDocuments: SaveTarget[] = ['library', 'case', 'document']

export const isDocumentUse = (use: ProductUse): use is ProductUse & DocumentKindName => use in documentKinds

export const productUses: Record<ProductUse, UseSettings> = {
  sampling: {
    noun: '物品',
    searchedLawType: 'case',
    labels: { ...documentLabels, name: '物品名称', spec: '物品规格' },
    quantityLabels: { sampleNum: '样品数量', sampleBaseNum: '样本基数' },
    required: [...usuallyRequired, 'companyCode', 'sampleNum', 'sampleBaseNum'],
    savedTo: targetsOfDocuments,
  },
  productConfirmation: {
    noun: '产品',
    labels: documentLabels,
    required: [...usuallyRequired, 'companyCode'],
    savedTo: targetsOfDocuments,
  },
  preservation: {
    noun: '物品',
    searchedLawType: 'case',
    labels: documentLabels,
    quantityLabels: { number: '数量' },
    required: ['name', 'company', 'spec', 'number'],
    savedTo: targetsOfDocuments,
  },
  sealDecision: {
    noun: '财物',
    labels: { ...documentLabels, name: '财物名称' },
    quantityLabels: { sampleNum: '数量' },
    required: ['name', 'company', 'spec'],
    savedTo: targetsOfDocuments,
  },
  case: { noun: '产品', searchedLawType: 'case', required: usuallyRequired, savedTo: ['library', 'case'] },
  check: {
    noun: '产品',
    search: ['选择产品', '产品名称'],
    searchedLawType: 'given',
    offersTyping: true,
    required: usuallyRequired,
    savedTo: ['library', 'inspection'],
  },
  penalty: {
    noun: '产品',
    searchedLawType: 'given',
    offersTyping: true,
    required: usuallyRequired,
    savedTo: ['library'],
  },
  goods: {
    noun: '物品',
    search: ['选择', '关键字搜索'],
    labels: { name: '物品名称' },
    quantityLabels: { number: '数量', unit: '单位' },
    required: [...usuallyRequired, 'number', 'unit'],
    savedTo: [],
  },
  licence: { noun: '产品', required: usuallyRequired, savedTo: ['library'] },
}

/** The code of the law type for fertilisers. */
const FERTILISER = '3'

/** The messages of documents for a missing field. They name the field otherwise than its label does. */
const missingInDocument: Partial<Record<ProductField, string>> = {
  name: '请输入产品名称',
  company: '请输入标称生产单位',
  spec: '请输入产品规格',
  sampleNum: '请输入数量',
}

/** The fields that hold a quantity with its unit. */
const quantities = ['sampleNum', 'sampleBaseNum', 'number'] as const

/**
 * Adds the unit to the quantities, taken from the product's specification. A goods list has a field of its own for the
 * unit. `specBefore` is the specification from which the quantities have their present unit.
 */
export function withUnits(record: ProductRecord, use: ProductUse, specBefore = record.spec): ProductRecord {
  if (use === 'goods') return record
  const changed = { ...record }
  for (const key of quantities) changed[key] = quantityWithUnit(record[key], record.spec, specBefore)
  return changed
}

export const wholeNumberRule = {
  test: (text: string) => /^0*[1-9]\d*$/.test(text),
  message: '数量应为大于0的整数',
}
const hasDigitRule = { test: (text: string) => /\d/.test(text), message: '请输入数量' }

/**
 * The form of a product: its title, a notice of what to check, and its fields, whose labels differ by law type. `id` is
 * that of the product in the library or in its list.
 */
export function productForm(use: ProductUse, source: ProductSource, lawTypeCode = '', id = '') {
  const { noun, labels: ownLabels, quantityLabels = {}, required } = productUses[use]
  const inDocument = isDocumentUse(use)
  const labels: Partial<Record<ProductField, string>> = {
    ...productLabels(use === 'goods' ? '' : lawTypeCode),
    ...ownLabels,
    ...quantityLabels,
    ...(use === 'sealDecision' && source === 'library' && { company: '标称生产单位' }),
  }
  const requiredMessages = {
    ...(inDocument && missingInDocument),
    // The message for a fertiliser's missing name is its label alone, without "请输入".
    ...(!inDocument && lawTypeCode === FERTILISER && { name: '产品通用名称' }),
    ...(use === 'goods' && { name: '请输入产品名称' }),
  } as typeof missingInDocument

  const fieldFor = <K extends ProductField>(key: K) => ({
    key,
    label: labels[key]!,
    placeholder: `请输入${labels[key]}`,
    required: required.includes(key) ? (requiredMessages[key] ?? `请输入${labels[key]}`) : undefined,
  })
  // The quantity of goods must be whole. The `decimal` keyboard has a point all the same, so that a typed 2.5 is
  // refused and doesn't become 25.
  const quantityRules =
    use === 'goods' ? { kind: 'decimal', rules: [wholeNumberRule] } : { rules: [hasDigitRule] }
  const quantityFields = (Object.keys(quantityLabels) as ProductField[]).map((key) => ({
    ...fieldFor(key),
    ...(key !== 'unit' && quantityRules),
  })) as FormField<ProductRecord>[]
  const fields: FormField<ProductRecord>[] = [
    fieldFor('name'),
    fieldFor('productCode'),
    fieldFor('brand'),
    fieldFor('company'),
    fieldFor('companyCode'),
    ...(inDocument ? [] : quantityFields),
    {
      ...fieldFor('spec'),
      kind: 'chosen',
      async fill(record) {
        const { spec: before } = record
        const spec = await choose('pages/comPages/checkPro/proSpec', { productId: id, spec: before })
        return spec === undefined ? undefined : withUnits({ ...record, spec }, use, before)
      },
    },
    { ...fieldFor('batch'), kind: 'slot' },
    ...(inDocument ? quantityFields : []),
  ]
  const isTyped = source === 'typed'
  return {
    title: isTyped ? `手动录入${noun}信息` : `${noun}信息确认`,
    notice: isTyped ? undefined : `请认真核对${noun === '产品' ? noun : '物品'}信息是否有误！`,
    fields,
  }
}

/**
 * Opens the form; undefined when the officer leaves it without confirming. Both routes show the same page, the first
 * for products of documents, the second for all others.
 */
export function enterProduct(args: EntersProduct['args'], row?: Partial<ProductRecord>) {
  return isDocumentUse(args.use)
    ? choose('pages/comPages/checkPro/proConfirm', args, row)
    : choose('pages/comPages/checkPro/entryPro', args, row)
}
