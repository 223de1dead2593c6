import { refuse } from '../../../server/answer'

/**
 * The forms in which officers correct the products and licences of a fine on the spot. The app draws whatever
 * form it gets.
 */

/** A list of values may also be a text with "," between them, as sample cards have it. */
type Value = string | readonly string[]
export type Values = Record<string, Value>

interface Field {
  key: string
  name: string
  /**
   * The value in the sample picture of a licence, which officers photograph to try recognition out. Fields of products
   * have none.
   */
  sample: string
  type?: 'component_batch' | 'number' | 'checkbox' | 'radio' | 'date' | 'select' | 'textarea'
  options?: string[]
  /** A date with this mark is a period: a list of two days. */
  range?: true
  /** The name under which lists get the value, if that isn't `key`. */
  shown?: string
}
export type RowForm = Field[]

const field = (key: string, name: string, sample = '', more: Partial<Field> = {}): Field => ({
  key,
  name,
  sample,
  ...more,
})

/** Lists get its name and its code under names of the kind's own. */
const productForm = (
  kind: string,
  nameInLists: string,
  codeInLists: string,
  codeLabel = '登记证号',
): RowForm => [
  field('name', `${kind}名称`, '', { shown: nameInLists }),
  field('productCode', codeLabel, '', { shown: codeInLists }),
  field('brand', '商标'),
  field('company', '标称生产单位'),
  field('companyCode', '生产许可证号'),
  field('spec', '规格'),
  field('batch', '生产日期（批号）', '', { type: 'component_batch' }),
]

/** The forms for products by the short names of law types (产品 for all others), and for licences by their names. */
export const rowForms: Record<string, RowForm> = {
  产品: productForm('产品', 'name', 'productCode'),
  种子: productForm('品种', 'seedVarietyName', 'seedVarApprovalNo', '审定编号'),
  农药: productForm('农药', 'pesticideName', 'pesticideRegNum'),
  肥料: productForm('肥料', 'fertilizerProductName', 'fertilizerRegNo'),
  兽药: productForm('兽药', 'beastProductName', 'beastApprovalNo', '批准文号'),
  饲料: productForm('饲料', 'feedProductName', 'feedRegNo', '批准文号'),
  驾驶证: [
    field('drivingCertificateNumber', '驾驶证号', '440100199003071234'),
    field('drivingName', '姓名', '陆耕原'),
    field('drivingSex', '性别', '男', { type: 'radio', options: ['男', '女'] }),
    field('drivingAuthorizedDrivingModel', '准驾车型', 'G1,R', {
      type: 'checkbox',
      options: ['G1', 'G2', 'K1', 'K2', 'L', 'R', 'S'],
    }),
    field('drivingValidPeriodEnd', '有效期限', '2022-06-01,2028-06-01', { type: 'date', range: true }),
  ],
  行驶证: [
    field('vehicleLicensePlateNumber', '号牌号码', '禾01-20318'),
    field('vehicleType', '拖拉机类型', '轮式拖拉机', {
      type: 'select',
      options: ['轮式拖拉机', '手扶拖拉机', '履带拖拉机', '轮式拖拉机运输机组', '手扶拖拉机运输机组'],
    }),
    field('vehicleHolder', '所有人', '陆耕原'),
    field('vehicleVin', '机身号码', 'HT2020A00571'),
    field('vehicleBrandModel', '品牌型号', '禾田HT804'),
    field('vehicleCrewCapacity', '驾驶室乘坐', '1', { type: 'number' }),
    field('vehicleTotalMass', '总质量', '3200', { type: 'number' }),
    field('vehicleRatedPayload', '核定载质量', '', { type: 'number' }),
    field('vehicleRegistered', '登记日期', '2020-04-16', { type: 'date' }),
  ],
  捕捞证: [
    field('fishingVesselName', '渔船', '禾渔0218'),
    field('fishingVesselCode', '渔船编码', '4401002016050018'),
    field('fishingHomePort', '船籍港', '青穗港'),
    field('fishingOpType', '作业类型', '刺网', {
      type: 'select',
      options: ['刺网', '围网', '拖网', '张网', '钓具', '笼壶'],
    }),
    field('fishingOpLocation', '作业场所', '青穗江东篱段', { type: 'textarea' }),
  ],
}

const listOf = (value: Value | undefined) =>
  typeof value === 'string' ? value.split(',').filter(Boolean) : (value ?? [])

/** Of a period, lists show the end. */
function shownText({ type, range }: Field, value: Value) {
  if (range) return listOf(value)[1] ?? ''
  return type === 'checkbox' ? listOf(value).join('、') : String(value)
}

export function shownValues(form: RowForm, values: Values) {
  const shown: Record<string, string> = {}
  for (const one of form) shown[one.shown ?? one.key] = shownText(one, values[one.key] ?? '')
  return shown
}

/** The value as the form in the app expects it: lists as JSON, and a selected option by its index. */
function formValue({ type, range, options }: Field, value: Value | undefined) {
  if (type === 'checkbox') return JSON.stringify(listOf(value))
  if (range) return listOf(value).length ? JSON.stringify(listOf(value)) : ''
  if (type === 'select') return value ? options!.indexOf(String(value)) : ''
  return String(value ?? '')
}

/**
 * The form as the app gets it. `unticked`: the fields whose tick an officer took away. Papers print these fields
 * all the same: the ticks are only shown and stored.
 */
export const formOf = (form: RowForm, values: Values, unticked: string[]) =>
  form.map((one) => ({
    key: one.key,
    name: one.name,
    type: one.type ?? 'input',
    isCheck: unticked.includes(one.key) ? 0 : 1,
    options: {
      defaultValue: formValue(one, values[one.key]),
      placeholder: `请输入${one.name}`,
      ...(one.type === 'date' && { type: one.range ? 'daterange' : 'date' }),
      ...(one.options && { options: one.options.map((label) => ({ label, value: label })) }),
    },
  }))

interface SentField {
  key?: string
  isCheck?: number
  options?: { defaultValue?: unknown }
}

/** The parts of a list that the app has sent, as a list or as JSON. */
function sentList(value: unknown) {
  const list = typeof value === 'string' && value.startsWith('[') ? (JSON.parse(value) as unknown) : value
  return Array.isArray(list) ? list.map(String) : []
}

/** The value as it is stored. A checkbox and a selection keep only options that the field has. */
function storedValue({ type, range, options }: Field, sent: unknown): Value {
  if (type === 'checkbox') return sentList(sent).filter((part) => options!.includes(part))
  if (range) return sentList(sent).slice(0, 2)
  if (type === 'select') return sent === '' ? '' : (options![Number(sent)] ?? '')
  return String(sent ?? '').trim()
}

/**
 * Reads values and ticks from the form that the app sends back. The fields and their options are those of `form`, and a
 * value that wasn't sent stays as it is in `storedValues`.
 */
export function readForm(form: RowForm, storedValues: Values, sentJson: string) {
  let sent: SentField[]
  try {
    sent = (JSON.parse(sentJson) as { list: SentField[] }).list
  } catch {
    refuse('表单数据有误')
  }
  if (!Array.isArray(sent)) refuse('表单数据有误')
  const values: Values = { ...storedValues }
  for (const one of form) {
    const value = sent.find(({ key }) => key === one.key)?.options?.defaultValue
    if (value !== undefined) values[one.key] = storedValue(one, value)
  }
  const unticked = sent.filter(({ isCheck }) => isCheck === 0).map(({ key }) => key ?? '')
  return { values, unticked }
}
