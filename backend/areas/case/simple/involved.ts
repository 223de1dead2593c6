import type { SimpleProductForm } from '@/api/case/simple'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, refuse, type SentFile } from '../../../server/answer'
import { refuseUnlessMayChange } from '../../../server/rights'
import { transaction } from '../../../server/transaction'
import type { Account } from '../../accounts'
import { scannedProduct } from '../../product'
import { addSampleCard, readSampleCard } from '../../recognition'
import { requireCaseInfo } from '../caseInfo'
import { addProductIfMissing, caseProducts, removeProduct, saveProduct } from '../products'
import { requireSimpleCase } from './cases'
import { updateFacts } from './change'
import { formOf, rowForms, readForm, shownValues } from './forms'
import { isLicence, LICENCE_PREFIX, licences, productFieldNames, rowsOf } from './rows'

/** The products and licences of a case as the app lists them, each with the form in which the officer corrects it. */
const shownRows = (simpleProcedureId: string) =>
  rowsOf(simpleProcedureId).map(({ id, kind, form, values, unticked }): SimpleProductForm => ({
    ...shownValues(form, values),
    id,
    formType: kind,
    source: JSON.stringify({ list: formOf(form, values, unticked) }),
  }))

answer(summaryProcedureApi.simpleProductFormList, ({ params, user }) =>
  shownRows(requireSimpleCase(params.simpleProcedureId, user).simpleCase.id),
)

const licenceIdOf = (rowId: string) => rowId.slice(LICENCE_PREFIX.length)

/** A product or licence with its case. Ends the operation if the officer may not change the case. */
function requireRowToChange(rowId: string, user: Account) {
  const stored = isLicence(rowId) ? licences.get(licenceIdOf(rowId)) : caseProducts.get(rowId)
  // The products of investigations lie in the same collection.
  if (!stored?.simpleProcedureId) refuse('记录不存在')
  const caseInfo = requireCaseInfo({ simpleProcedureId: stored.simpleProcedureId }, user)
  refuseUnlessMayChange(caseInfo, user)
  return { caseInfo, row: rowsOf(caseInfo.simpleProcedureId).find((one) => one.id === rowId)! }
}

answer(summaryProcedureApi.simpleProductSave, ({ params, user }) => {
  const { caseInfo, row } = requireRowToChange(params.id, user)
  // `unticked` are the fields whose tick the officer took away. It is stored only so that the form shows the ticks
  // again: papers print unticked fields, too.
  const { values, unticked } = readForm(row.form, row.values, params.source)
  if (isLicence(row.id)) {
    licences.save({ id: licenceIdOf(row.id), values, unticked })
    updateFacts(caseInfo.simpleProcedureId, user)
  } else {
    // This also updates the facts.
    saveProduct({ id: row.id, ...values }, user)
    caseProducts.save({ id: row.id, unticked })
  }
  return shownRows(caseInfo.simpleProcedureId)
})

answer(summaryProcedureApi.simpleProductDelete, ({ params, user }) => {
  const { caseInfo, row } = requireRowToChange(params.simpleProductFormId, user)
  if (!isLicence(row.id)) return removeProduct(row.id, user)
  licences.remove(licenceIdOf(row.id))
  updateFacts(caseInfo.simpleProcedureId, user)
})

answer(summaryProcedureApi.selectByScan, ({ params, user }) => {
  const { simpleProcedureId, lawTypeCode } = params
  refuseUnlessMayChange(requireSimpleCase(simpleProcedureId, user).caseInfo, user)
  const product = scannedProduct(params) ?? refuse('暂无查询结果')
  addProductIfMissing({ ...product, simpleProcedureId, lawTypeCode }, user)
})

/**
 * The type that the code on a sample card names, by the kind of the card. Sample cards are pictures with a code, which
 * stand in for text recognition (`recognition.ts`).
 */
const cardTypes = { 产品标签: 'P', 驾驶证: 'D', 行驶证: 'V', 捕捞证: 'F' }

/** The values on a photographed label or licence, in the order of the fields of its form. */
async function readCard(kind: keyof typeof cardTypes, file: SentFile | undefined) {
  return (await readSampleCard(file, cardTypes[kind])) ?? refuse(`未识别到${kind}信息，请重新拍摄`)
}

answer(summaryProcedureApi.identifyProduct, async ({ params: { simpleProcedureId }, file, user }) => {
  const { caseInfo } = requireSimpleCase(simpleProcedureId, user)
  refuseUnlessMayChange(caseInfo, user)
  const values = await readCard('产品标签', file)
  const product = Object.fromEntries(productFieldNames.map((field, i) => [field, values[i]]))
  const { lawTypeCode } = caseInfo
  // After an `await`, changes need a transaction of their own.
  transaction(() => addProductIfMissing({ ...product, simpleProcedureId, lawTypeCode }, user))
})

const licenceOperations = {
  驾驶证: summaryProcedureApi.identifyDrivingLicense,
  行驶证: summaryProcedureApi.identifyVehicleLicense,
  捕捞证: summaryProcedureApi.identifyFishingLicense,
}

for (const [name, operation] of Object.entries(licenceOperations)) {
  const kind = name as keyof typeof licenceOperations
  answer(operation, async ({ params: { simpleProcedureId }, file, user }) => {
    const { caseInfo } = requireSimpleCase(simpleProcedureId, user)
    refuseUnlessMayChange(caseInfo, user)
    const texts = await readCard(kind, file)
    const values = Object.fromEntries(rowForms[kind].map(({ key }, i) => [key, texts[i]]))
    // A case has one licence of each kind. If the officer takes a second photo, it replaces what was read before.
    const licencesOfCase = licences.where('simpleProcedureId', simpleProcedureId)
    const stored = licencesOfCase.find((one) => one.kind === kind)
    const { unitId } = caseInfo
    // After an `await`, changes need a transaction of their own.
    transaction(() => {
      licences.save({ id: stored?.id, unitId, simpleProcedureId, kind, values, unticked: [] })
      updateFacts(simpleProcedureId, user)
    })
  })
}

/** What the sample of a product's label says, in the order of `productFieldNames`. */
const sampleProduct = [
  '禾田牌复合产品',
  'HC-2026-0188',
  '禾田',
  '禾川省禾田农资有限公司',
  '',
  '500g/袋',
  '20260301',
]
addSampleCard(
  'product',
  cardTypes.产品标签,
  '产品标签',
  productFieldNames.map((field, i) => [
    rowForms.产品.find(({ key }) => key === field)!.name,
    sampleProduct[i],
  ]),
)
const licenceCardIds = { 驾驶证: 'driving', 行驶证: 'vehicle', 捕捞证: 'fishing' } as const
for (const name of ['驾驶证', '行驶证', '捕捞证'] as const) {
  const lines = rowForms[name].map((field): [string, string] => [field.name, field.sample])
  addSampleCard(licenceCardIds[name], cardTypes[name], name, lines)
}
