import type { SimpleProductForm } from '@/api/case/simple'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, refuse, type SentFile } from '../../../server/answer'
import { collection } from '../../../server/collection'
import { changeable } from '../../../server/rights'
import type { Account } from '../../accounts'
import { lawTypes } from '../../lawType'
import { scannedProduct } from '../../product'
import { offerSample, readSample } from '../../recognition'
import { heldCase } from '../heldCase'
import { addProduct, caseProducts, removeProduct, saveProduct } from '../products'
import { readSimple, type SimpleCase } from './cases'
import { formOf, kinds, readForm, shownValues, type Kind, type Values } from './forms'

/** What the case is about beside the act: products, or the licences of machinery and fishing boats. */
interface Licence {
  id: string
  unitId: string
  simpleProcedureId: string
  kind: string
  values: Values
  unticked: string[]
}
const licences = collection<Licence>('simpleLicences', () => [])

/** Other law types than the case had know nothing of these. */
export const uninvolved = { otherInfo: '', catchItems: '', gear: '', gearOther: '' }

export function removeInvolved(caseId: string) {
  for (const rows of [caseProducts, licences])
    rows.remove(rows.where('simpleProcedureId', caseId).map(({ id }) => id))
}

/** Products and licences are counted apart. */
const LICENCE = 'l'

const productFields = ['name', 'productCode', 'brand', 'company', 'companyCode', 'spec', 'batch'] as const

interface Row {
  id: string
  kind: Kind
  name: string
  values: Values
  unticked: string[]
}

function rowsOf(simpleProcedureId: string): Row[] {
  const products = caseProducts.where('simpleProcedureId', simpleProcedureId).map((product): Row => {
    const name = lawTypes.find(({ code }) => code === product.lawTypeCode)?.shortName ?? ''
    return {
      id: product.id,
      name,
      kind: kinds[name] ?? kinds.产品,
      values: Object.fromEntries(productFields.map((field) => [field, product[field]])),
      unticked: product.unticked ?? [],
    }
  })
  return [
    ...products,
    ...licences.where('simpleProcedureId', simpleProcedureId).map(({ id, kind, values, unticked }) => ({
      id: LICENCE + id,
      name: kind,
      kind: kinds[kind],
      values,
      unticked,
    })),
  ]
}

const listed = (simpleProcedureId: string) =>
  rowsOf(simpleProcedureId).map(({ id, name, kind, values, unticked }): SimpleProductForm => ({
    ...shownValues(kind, values),
    id,
    formType: name,
    source: JSON.stringify({ list: formOf(kind, values, unticked) }),
  }))

answer(summaryProcedureApi.simpleProductFormList, ({ params, user }) =>
  listed(readSimple(params.simpleProcedureId, user).record.id),
)

function find(id: string, user: Account) {
  const kept = id.startsWith(LICENCE) ? licences.get(id.slice(1)) : caseProducts.get(id)
  if (!kept?.simpleProcedureId) refuse('记录不存在')
  const held = heldCase({ simpleProcedureId: kept.simpleProcedureId }, user)
  changeable(held, user)
  return { held, row: rowsOf(held.simpleProcedureId).find((one) => one.id === id)! }
}

answer(summaryProcedureApi.simpleProductSave, ({ params, user }) => {
  const { held, row } = find(params.id, user)
  const { values, unticked } = readForm(row.kind, row.values, params.source)
  if (row.id.startsWith(LICENCE)) licences.save({ id: row.id.slice(1), values, unticked })
  else {
    saveProduct({ id: row.id, ...values }, user)
    caseProducts.save({ id: row.id, unticked })
  }
  return listed(held.simpleProcedureId)
})

answer(summaryProcedureApi.simpleProductDelete, ({ params, user }) => {
  const { row } = find(params.simpleProductFormId, user)
  if (row.id.startsWith(LICENCE)) licences.remove(row.id.slice(1))
  else removeProduct(row.id, user)
})

answer(summaryProcedureApi.selectByScan, ({ params, user }) => {
  const { simpleProcedureId, lawTypeCode } = params
  changeable(readSimple(simpleProcedureId, user).held, user)
  const found = scannedProduct(params) ?? refuse('暂无查询结果')
  addProduct({ ...found, gpId: '', simpleProcedureId, lawTypeCode }, user)
})

/** How a picture of each kind is told from others. */
const marks = { 产品标签: 'P', 驾驶证: 'D', 行驶证: 'V', 捕捞证: 'F' }

async function read(kind: keyof typeof marks, file: SentFile | undefined) {
  return (await readSample(file, marks[kind])) ?? refuse(`未识别到${kind}信息，请重新拍摄`)
}

answer(summaryProcedureApi.identifyProduct, async ({ params: { simpleProcedureId }, file, user }) => {
  const { held } = readSimple(simpleProcedureId, user)
  changeable(held, user)
  const values = await read('产品标签', file)
  const product = Object.fromEntries(productFields.map((field, i) => [field, values[i]]))
  addProduct({ ...product, gpId: '', simpleProcedureId, lawTypeCode: held.lawTypeCode }, user)
})

const licenceOperations = {
  驾驶证: summaryProcedureApi.identifyDrivingLicense,
  行驶证: summaryProcedureApi.identifyVehicleLicense,
  捕捞证: summaryProcedureApi.identifyFishingLicense,
}

for (const [name, operation] of Object.entries(licenceOperations)) {
  const kind = name as keyof typeof licenceOperations
  answer(operation, async ({ params: { simpleProcedureId }, file, user }) => {
    const { held } = readSimple(simpleProcedureId, user)
    changeable(held, user)
    const found = await read(kind, file)
    const values = Object.fromEntries(kinds[kind].map(({ key }, i) => [key, found[i]]))
    // A second photo is a better one of the same licence.
    const former = licences.where('simpleProcedureId', simpleProcedureId).find((one) => one.kind === kind)
    const { unitId } = held
    licences.save({ id: former?.id, unitId, simpleProcedureId, kind, values, unticked: [] })
  })
}

const sampleProduct = [
  '禾田牌复合产品',
  'HC-2026-0188',
  '禾田',
  '禾川省禾田农资有限公司',
  '',
  '500g/袋',
  '20260301',
]
offerSample(
  'product',
  marks.产品标签,
  '产品标签',
  productFields.map((field, i) => [kinds.产品.find(({ key }) => key === field)!.name, sampleProduct[i]]),
)
for (const name of ['驾驶证', '行驶证', '捕捞证'] as const)
  offerSample(
    { 驾驶证: 'driving', 行驶证: 'vehicle', 捕捞证: 'fishing' }[name],
    marks[name],
    name,
    kinds[name].map((field) => [field.name, field.sample]),
  )

/** For the facts of the decision. */
export function involvedIn({ id, gear, gearOther, catchItems, otherInfo }: SimpleCase) {
  const rows = rowsOf(id)
  const of = (kind: string) => rows.find(({ name }) => name === kind)?.values
  const products = rows.filter((row) => !row.id.startsWith(LICENCE)).map(({ values }) => values.name)
  const driver = of('驾驶证')
  const vehicle = of('行驶证')
  const boat = of('捕捞证')
  const gears = gear
    .split(',')
    .map((one) => (one === '其他' && gearOther ? gearOther : one))
    .filter(Boolean)
  return [
    products.length && `涉及${products.join('、')}`,
    driver && `驾驶人${driver.drivingName}，驾驶证号${driver.drivingCertificateNumber}`,
    vehicle && `农业机械号牌号码${vehicle.vehicleLicensePlateNumber}`,
    boat && `渔船${boat.fishingVesselName}（${boat.fishingVesselCode}）`,
    gears.length && `使用${gears.join('、')}`,
    catchItems && `渔获物${catchItems}`,
    otherInfo.trim().replace(/[，。；\s]+$/, ''),
  ]
    .filter(Boolean)
    .map((part) => `，${part}`)
    .join('')
}
