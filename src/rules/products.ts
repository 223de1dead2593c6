/** How texts describe products. The same field may have another label for each law type. */

const usualLabels = {
  name: '产品名称',
  productCode: '登记证号',
  brand: '商标',
  company: '标称生产单位',
  companyCode: '生产许可证号',
  spec: '产品规格',
  batch: '生产日期/批号',
}

export type ProductLabels = Record<keyof typeof usualLabels, string>
/** The values that stand behind these labels. */
type ProductFields = Record<keyof typeof usualLabels, string>

export const noProduct = {
  name: '',
  productCode: '',
  brand: '',
  company: '',
  companyCode: '',
  spec: '',
  batch: '',
  lawTypeCode: '',
}

/** The fields that describe a product, as one record copies them from another. */
export const productFields = ({
  name,
  productCode,
  brand,
  company,
  companyCode,
  spec,
  batch,
}: ProductFields): ProductFields => ({ name, productCode, brand, company, companyCode, spec, batch })

/**
 * The labels that differ from the usual ones, by the code of the law type: 1 seed, 2 pesticide, 3 fertiliser,
 * 4 veterinary drug, 5 feed.
 */
const labelsOfLawType: Record<string, Partial<ProductLabels> | undefined> = {
  1: { name: '品种名称', productCode: '审定（登记）编号', companyCode: '生产经营许可证号' },
  2: { name: '农药名称' },
  3: { name: '产品通用名称', company: '企业名称' },
  4: {
    name: '通用名',
    productCode: '批准文号',
    company: '企业名称',
    companyCode: '企业许可证号',
    spec: '规格',
    batch: '批次/生产日期',
  },
  5: { company: '企业名称', companyCode: '证书编号' },
}

export const productLabels = (lawTypeCode = ''): ProductLabels => ({
  ...usualLabels,
  ...labelsOfLawType[lawTypeCode],
})

type Product = Partial<ProductFields> & { lawTypeCode?: string }

interface Style {
  /** Labels that this kind of text words otherwise than the forms do, by the code of the law type. */
  labels: Record<string, Partial<ProductLabels> | undefined>
  comma: string
  /** An empty one of these fields is left out. Any other empty field still shows its label. */
  leftOutIfEmpty: (keyof ProductLabels)[]
}

/** Labels and values of a product in one line: "产品名称：…，登记证号：…". */
function describe(product: Product, { labels, comma, leftOutIfEmpty }: Style) {
  const lawTypeCode = product.lawTypeCode ?? ''
  // Some forms have another label for the batch, but texts always use the usual one.
  const labelOf = { ...productLabels(lawTypeCode), batch: usualLabels.batch, ...labels[lawTypeCode] }
  return (Object.keys(usualLabels) as (keyof ProductLabels)[])
    .filter((field) => product[field] || !leftOutIfEmpty.includes(field))
    .map((field) => `${labelOf[field]}：${product[field] ?? ''}`)
    .join(comma)
}

/** A product in the text of a record; `whole` also keeps the labels of fields that are otherwise left out. */
export const productLine = (product: Product, { whole = false } = {}) =>
  describe(product, {
    labels: { 5: { companyCode: '证号编号' } },
    comma: '，',
    leftOutIfEmpty: whole ? [] : ['brand', 'batch'],
  })

/** A product as an answer in the guided dialog. */
export const productAnswer = (product: Product) =>
  describe(product, {
    labels: { 1: { productCode: '审定登记编号' }, 5: { companyCode: '证号编码' } },
    comma: ',',
    leftOutIfEmpty: ['batch'],
  })

/**
 * The unit in which a product is counted, by its specification: 瓶 for "500ml/瓶x20瓶/箱" or "500ml/瓶，20瓶/箱". It ends
 * before the first x, digit or other sign that isn't a letter.
 */
const unitOf = (spec: string) => /\/\s*([^\P{Letter}xX]+)/u.exec(spec)?.[1] ?? ''

/**
 * Adds the unit of the specification to a bare number: "3瓶" for "3". If the specification has changed, the unit of the
 * former one is replaced, unless the new one names none. Any other unit stays, because the officer typed it.
 */
export function quantityWithUnit(typed: string, spec: string, specBefore = spec) {
  const text = typed.trim()
  const unitBefore = unitOf(specBefore)
  const hasUnitBefore = unitBefore && text.endsWith(unitBefore)
  const number = hasUnitBefore ? text.slice(0, -unitBefore.length).trim() : text
  const unit = unitOf(spec)
  const isBareNumber = /^\d+(\.\d+)?$/.test(number)
  return unit && isBareNumber ? number + unit : text
}
