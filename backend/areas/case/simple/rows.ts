import { collection } from '../../../server/collection'
import { customActs } from '../../customActs'
import { lawTypes } from '../../lawType'
import { caseProducts } from '../products'
import type { SimpleCase } from './cases'
import { rowForms, type RowForm, type Values } from './forms'

/** What the case is about beside the act: products, or the licences of machinery and fishing boats. */
interface Licence {
  id: string
  unitId: string
  simpleProcedureId: string
  kind: string
  values: Values
  unticked: string[]
}
export const licences = collection<Licence>('simpleLicences', () => [])

/** Other law types than the case had know nothing of these. */
export const nothingInvolved = { otherInfo: '', catchItems: '', gear: '', gearOther: '' }

export function removeInvolved(caseId: string) {
  for (const rows of [caseProducts, licences])
    rows.remove(rows.where('simpleProcedureId', caseId).map(({ id }) => id))
}

/** Products and licences are counted apart. */
export const LICENCE_PREFIX = 'l'

export const productFields = [
  'name',
  'productCode',
  'brand',
  'company',
  'companyCode',
  'spec',
  'batch',
] as const

interface Row {
  id: string
  form: RowForm
  name: string
  values: Values
  unticked: string[]
}

export function rowsOf(simpleProcedureId: string): Row[] {
  const products = caseProducts.where('simpleProcedureId', simpleProcedureId).map((product): Row => {
    const name = lawTypes.find(({ code }) => code === product.lawTypeCode)?.shortName ?? ''
    return {
      id: product.id,
      name,
      form: rowForms[name] ?? rowForms.产品,
      values: Object.fromEntries(productFields.map((field) => [field, product[field]])),
      unticked: product.unticked ?? [],
    }
  })
  return [
    ...products,
    ...licences.where('simpleProcedureId', simpleProcedureId).map(({ id, kind, values, unticked }) => ({
      id: LICENCE_PREFIX + id,
      name: kind,
      form: rowForms[kind],
      values,
      unticked,
    })),
  ]
}

/** Where the act knows no products, no step shows them, though other documents of the case may. */
export const mayNameProducts = ({ lawEhaviorId }: SimpleCase) =>
  customActs.get(lawEhaviorId)?.withProducts !== false

/** For the facts of the decision. */
export function involvedText(record: SimpleCase) {
  if (!mayNameProducts(record)) return ''
  const { id, gear, gearOther, catchItems, otherInfo } = record
  const rows = rowsOf(id)
  const of = (kind: string) => rows.find(({ name }) => name === kind)?.values
  const products = rows.filter((row) => !row.id.startsWith(LICENCE_PREFIX)).map(({ values }) => values.name)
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
