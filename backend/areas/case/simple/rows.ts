import { collection } from '../../../server/collection'
import { customActs } from '../../customActs'
import { lawTypes } from '../../lawType'
import { caseProducts } from '../products'
import type { SimpleCase } from './cases'
import { rowForms, type RowForm, type Values } from './forms'

/**
 * A licence for machinery or a fishing boat that a fine on the spot is about. The products of such a case lie in
 * `caseProducts`.
 */
interface Licence {
  id: string
  unitId: string
  simpleProcedureId: string
  /** The name of its form in `rowForms`, such as 驾驶证. */
  kind: string
  values: Values
  /**
   * The fields whose tick an officer took away in the form, where each field has one. This is stored only so that the
   * form shows them without a tick again: papers print a field with or without its tick.
   */
  unticked: string[]
}
export const licences = collection<Licence>('simpleLicences', () => [])

/** The fields that only cases about machinery or fishing fill in, emptied. */
export const nothingInvolved = { otherInfo: '', catchItems: '', gear: '', gearOther: '' }

export function removeProductsAndLicences(caseId: string) {
  for (const rows of [caseProducts, licences])
    rows.remove(rows.where('simpleProcedureId', caseId).map(({ id }) => id))
}

/** Stands before the ids of licences in the app, because a product may have the same id. */
export const LICENCE_PREFIX = 'l'
export const isLicence = (rowId: string) => rowId.startsWith(LICENCE_PREFIX)

export const productFieldNames = [
  'name',
  'productCode',
  'brand',
  'company',
  'companyCode',
  'spec',
  'batch',
] as const

/** A product or a licence, as the second step of a fine on the spot shows it. */
interface Row {
  id: string
  /** The short name of the product's law type, or the name of the licence, such as 驾驶证. */
  kind: string
  form: RowForm
  values: Values
  unticked: string[]
}

export function rowsOf(simpleProcedureId: string): Row[] {
  const products = caseProducts.where('simpleProcedureId', simpleProcedureId).map((product): Row => {
    const kind = lawTypes.find(({ code }) => code === product.lawTypeCode)?.shortName ?? ''
    return {
      id: product.id,
      kind,
      form: rowForms[kind] ?? rowForms.产品,
      values: Object.fromEntries(productFieldNames.map((field) => [field, product[field]])),
      unticked: product.unticked ?? [],
    }
  })
  return [
    ...products,
    ...licences.where('simpleProcedureId', simpleProcedureId).map(({ id, kind, values, unticked }) => ({
      id: LICENCE_PREFIX + id,
      kind,
      form: rowForms[kind],
      values,
      unticked,
    })),
  ]
}

/**
 * Whether the decision may name products, or the licences and the catch in their place. An officer who words an act
 * himself may say that it involves none. The case then has no step for them, though its other documents may still add
 * products to it.
 */
export const actMayInvolveProducts = ({ lawEhaviorId }: SimpleCase) =>
  customActs.get(lawEhaviorId)?.withProducts !== false

/** The part of the decision's facts that says which products, licences and catch the case is about. */
export function involvedText(record: SimpleCase) {
  if (!actMayInvolveProducts(record)) return ''
  const { id, gear, gearOther, catchItems, otherInfo } = record
  const rows = rowsOf(id)
  // Any of these values may be empty, and is left out then: the officer can empty each field of a row.
  const valuesOf = (kind: string): Values => rows.find((row) => row.kind === kind)?.values ?? {}
  const { drivingName, drivingCertificateNumber } = valuesOf('驾驶证')
  const { vehicleLicensePlateNumber } = valuesOf('行驶证')
  const { fishingVesselName, fishingVesselCode } = valuesOf('捕捞证')
  const boatCode = fishingVesselCode && `（${fishingVesselCode}）`
  const boat = [fishingVesselName, boatCode].filter(Boolean).join('')
  const products = rows
    .filter((row) => !isLicence(row.id))
    .map(({ values }) => values.name)
    .filter(Boolean)
  const gears = gear
    .split(',')
    .map((one) => (one === '其他' && gearOther ? gearOther : one))
    .filter(Boolean)
  const parts = [
    products.length && `涉及${products.join('、')}`,
    drivingName && `驾驶人${drivingName}`,
    drivingCertificateNumber && `驾驶证号${drivingCertificateNumber}`,
    vehicleLicensePlateNumber && `农业机械号牌号码${vehicleLicensePlateNumber}`,
    boat && `渔船${boat}`,
    gears.length && `使用${gears.join('、')}`,
    catchItems && `渔获物${catchItems}`,
    // The facts end with a full stop of their own behind this text.
    otherInfo.trim().replace(/[，。；\s]+$/, ''),
  ]
  return parts
    .filter(Boolean)
    .map((part) => `，${part}`)
    .join('')
}
