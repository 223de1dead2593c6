/** How products are written about: the words of each family, the line in a record's text, their quantities. */

const usual = {
  name: '产品名称',
  productCode: '登记证号',
  brand: '商标',
  company: '标称生产单位',
  companyCode: '生产许可证号',
  spec: '产品规格',
  batch: '生产日期/批号',
}

export type ProductLabels = Record<keyof typeof usual, string>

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

const families: Record<string, Partial<ProductLabels> | undefined> = {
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

export const productLabels = (family = ''): ProductLabels => ({ ...usual, ...families[family] })

type Described = Partial<ProductLabels> & { lawTypeCode?: string }

/** Labels and values of a product; what is empty stands only where `empty` keeps its label. */
function line(
  product: Described,
  own: Record<string, Partial<ProductLabels> | undefined>,
  comma: string,
  empty: (key: keyof ProductLabels) => boolean,
) {
  const family = product.lawTypeCode ?? ''
  const words = { ...productLabels(family), batch: usual.batch, ...own[family] }
  return (Object.keys(usual) as (keyof ProductLabels)[])
    .filter((key) => product[key] || empty(key))
    .map((key) => `${words[key]}：${product[key] ?? ''}`)
    .join(comma)
}

/** A product in the text of a record, where two words differ from the forms. */
export const productLine = (product: Described, { whole = false } = {}) =>
  line(product, { 5: { companyCode: '证号编号' } }, '，', (key) => whole || !['brand', 'batch'].includes(key))

/** A product as an answer in the guided dialog, which has words of its own too. */
export const productAnswer = (product: Described) =>
  line(
    product,
    { 1: { productCode: '审定登记编号' }, 5: { companyCode: '证号编码' } },
    ',',
    (key) => key !== 'batch',
  )

/** What is counted: 瓶 in 500ml/瓶x20瓶/箱. */
const unitOf = (spec: string) => /\/([^xX*]+)/.exec(spec)?.[1].trim() ?? ''

/** A bare number gets the unit of the specification; a unit that the officer typed stays. */
export function quantityWithUnit(typed: string, spec: string, specBefore = spec) {
  const text = typed.trim()
  const before = unitOf(specBefore)
  const number = before && text.endsWith(before) ? text.slice(0, -before.length).trim() : text
  const unit = unitOf(spec)
  return unit && /^\d+(\.\d+)?$/.test(number) ? number + unit : text
}
