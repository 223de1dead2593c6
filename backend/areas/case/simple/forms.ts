import { refuse } from '../../../server/answer'

/** The forms in which the officer checks what a row of the second step says; the app draws whatever stands here. */

type Value = string | readonly string[]
export type Values = Record<string, Value>

interface Field {
  key: string
  name: string
  /** What a sample card says. */
  sample: string
  type?: 'component_batch' | 'number' | 'checkbox' | 'radio' | 'date' | 'select' | 'textarea'
  options?: string[]
  range?: true
  /** Under which name the row shows it; its key otherwise. */
  shown?: string
}
export type RowForm = Field[]

const field = (key: string, name: string, sample = '', more: Partial<Field> = {}): Field => ({
  key,
  name,
  sample,
  ...more,
})

const product = (name: string, names: [name: string, code: string, ...label: string[]]): RowForm => [
  field('name', `${name}名称`, '', { shown: names[0] }),
  field('productCode', names[2] ?? '登记证号', '', { shown: names[1] }),
  field('brand', '商标'),
  field('company', '标称生产单位'),
  field('companyCode', '生产许可证号'),
  field('spec', '规格'),
  field('batch', '生产日期（批号）', '', { type: 'component_batch' }),
]

export const rowForms: Record<string, RowForm> = {
  产品: product('产品', ['name', 'productCode']),
  种子: product('品种', ['seedVarietyName', 'seedVarApprovalNo', '审定编号']),
  农药: product('农药', ['pesticideName', 'pesticideRegNum']),
  肥料: product('肥料', ['fertilizerProductName', 'fertilizerRegNo']),
  兽药: product('兽药', ['beastProductName', 'beastApprovalNo', '批准文号']),
  饲料: product('饲料', ['feedProductName', 'feedRegNo', '批准文号']),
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

const several = (value: Value | undefined) =>
  typeof value === 'string' ? value.split(',').filter(Boolean) : (value ?? [])
const isList = ({ type, range }: Field) => type === 'checkbox' || !!range

/** What the row shows; of a period its end counts. */
export const shownValues = (kind: RowForm, values: Values) =>
  Object.fromEntries(
    kind.map((one) => {
      const value = values[one.key] ?? ''
      const text = one.range ? (several(value)[1] ?? '') : several(value).join('、')
      return [one.shown ?? one.key, isList(one) ? text : String(value)]
    }),
  )

function given(one: Field, value: Value | undefined) {
  if (one.type === 'checkbox') return JSON.stringify(several(value))
  if (one.range) return several(value).length ? JSON.stringify(several(value)) : ''
  // A chosen one is told by its place.
  if (one.type === 'select') return value ? one.options!.indexOf(String(value)) : ''
  return String(value ?? '')
}

export const formOf = (kind: RowForm, values: Values, unticked: string[]) =>
  kind.map((one) => ({
    key: one.key,
    name: one.name,
    type: one.type ?? 'input',
    isCheck: unticked.includes(one.key) ? 0 : 1,
    options: {
      defaultValue: given(one, values[one.key]),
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

function listIn(value: unknown) {
  const list = typeof value === 'string' && value.startsWith('[') ? (JSON.parse(value) as unknown) : value
  return Array.isArray(list) ? list.map(String) : []
}

/** What came back; which fields there are, and what can be chosen, stays as it stands here. */
export function readForm(kind: RowForm, before: Values, source: string) {
  let sent: SentField[]
  try {
    sent = (JSON.parse(source) as { list: SentField[] }).list
  } catch {
    refuse('表单数据有误')
  }
  if (!Array.isArray(sent)) refuse('表单数据有误')
  const values: Values = { ...before }
  for (const one of kind) {
    const value = sent.find(({ key }) => key === one.key)?.options?.defaultValue
    if (value === undefined) continue
    if (one.type === 'checkbox') values[one.key] = listIn(value).filter((part) => one.options!.includes(part))
    else if (one.range) values[one.key] = listIn(value).slice(0, 2)
    else if (one.type === 'select') values[one.key] = value === '' ? '' : (one.options![Number(value)] ?? '')
    else values[one.key] = String(value ?? '').trim()
  }
  return { values, unticked: sent.filter(({ isCheck }) => isCheck === 0).map(({ key }) => key ?? '') }
}
