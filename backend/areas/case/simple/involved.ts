import type { SimpleProductForm } from '@/api/case/simple'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, refuse, type SentFile } from '../../../server/answer'
import { refuseUnlessMayChange } from '../../../server/rights'
import { transaction } from '../../../server/transaction'
import type { Account } from '../../accounts'
import { scannedProduct } from '../../product'
import { addSampleCard, readSampleCard } from '../../recognition'
import { readCaseInfo } from '../caseInfo'
import { addProduct, caseProducts, removeProduct, saveProduct } from '../products'
import { readSimpleCase } from './cases'
import { updateFacts } from './change'
import { formOf, rowForms, readForm, shownValues } from './forms'
import { LICENCE_PREFIX, licences, productFields, rowsOf } from './rows'

const listed = (simpleProcedureId: string) =>
  rowsOf(simpleProcedureId).map(({ id, name, form: kind, values, unticked }): SimpleProductForm => ({
    ...shownValues(kind, values),
    id,
    formType: name,
    source: JSON.stringify({ list: formOf(kind, values, unticked) }),
  }))

answer(summaryProcedureApi.simpleProductFormList, ({ params, user }) =>
  listed(readSimpleCase(params.simpleProcedureId, user).record.id),
)

function find(id: string, user: Account) {
  const kept = id.startsWith(LICENCE_PREFIX) ? licences.get(id.slice(1)) : caseProducts.get(id)
  if (!kept?.simpleProcedureId) refuse('记录不存在')
  const caseInfo = readCaseInfo({ simpleProcedureId: kept.simpleProcedureId }, user)
  refuseUnlessMayChange(caseInfo, user)
  return { caseInfo, row: rowsOf(caseInfo.simpleProcedureId).find((one) => one.id === id)! }
}

answer(summaryProcedureApi.simpleProductSave, ({ params, user }) => {
  const { caseInfo, row } = find(params.id, user)
  const { values, unticked } = readForm(row.form, row.values, params.source)
  if (row.id.startsWith(LICENCE_PREFIX)) {
    licences.save({ id: row.id.slice(1), values, unticked })
    updateFacts(caseInfo.simpleProcedureId, user)
  } else {
    saveProduct({ id: row.id, ...values }, user)
    caseProducts.save({ id: row.id, unticked })
  }
  return listed(caseInfo.simpleProcedureId)
})

answer(summaryProcedureApi.simpleProductDelete, ({ params, user }) => {
  const { caseInfo, row } = find(params.simpleProductFormId, user)
  if (!row.id.startsWith(LICENCE_PREFIX)) return removeProduct(row.id, user)
  licences.remove(row.id.slice(1))
  updateFacts(caseInfo.simpleProcedureId, user)
})

answer(summaryProcedureApi.selectByScan, ({ params, user }) => {
  const { simpleProcedureId, lawTypeCode } = params
  refuseUnlessMayChange(readSimpleCase(simpleProcedureId, user).caseInfo, user)
  const found = scannedProduct(params) ?? refuse('暂无查询结果')
  addProduct({ ...found, gpId: '', simpleProcedureId, lawTypeCode }, user)
})

/** How a picture of each kind is told from others. */
const marks = { 产品标签: 'P', 驾驶证: 'D', 行驶证: 'V', 捕捞证: 'F' }

async function read(kind: keyof typeof marks, file: SentFile | undefined) {
  return (await readSampleCard(file, marks[kind])) ?? refuse(`未识别到${kind}信息，请重新拍摄`)
}

answer(summaryProcedureApi.identifyProduct, async ({ params: { simpleProcedureId }, file, user }) => {
  const { caseInfo } = readSimpleCase(simpleProcedureId, user)
  refuseUnlessMayChange(caseInfo, user)
  const values = await read('产品标签', file)
  const product = Object.fromEntries(productFields.map((field, i) => [field, values[i]]))
  const { lawTypeCode } = caseInfo
  transaction(() => addProduct({ ...product, gpId: '', simpleProcedureId, lawTypeCode }, user))
})

const licenceOperations = {
  驾驶证: summaryProcedureApi.identifyDrivingLicense,
  行驶证: summaryProcedureApi.identifyVehicleLicense,
  捕捞证: summaryProcedureApi.identifyFishingLicense,
}

for (const [name, operation] of Object.entries(licenceOperations)) {
  const kind = name as keyof typeof licenceOperations
  answer(operation, async ({ params: { simpleProcedureId }, file, user }) => {
    const { caseInfo } = readSimpleCase(simpleProcedureId, user)
    refuseUnlessMayChange(caseInfo, user)
    const found = await read(kind, file)
    const values = Object.fromEntries(rowForms[kind].map(({ key }, i) => [key, found[i]]))
    // A second photo is a better one of the same licence.
    const former = licences.where('simpleProcedureId', simpleProcedureId).find((one) => one.kind === kind)
    const { unitId } = caseInfo
    transaction(() => {
      licences.save({ id: former?.id, unitId, simpleProcedureId, kind, values, unticked: [] })
      updateFacts(simpleProcedureId, user)
    })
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
addSampleCard(
  'product',
  marks.产品标签,
  '产品标签',
  productFields.map((field, i) => [rowForms.产品.find(({ key }) => key === field)!.name, sampleProduct[i]]),
)
for (const name of ['驾驶证', '行驶证', '捕捞证'] as const)
  addSampleCard(
    { 驾驶证: 'driving', 行驶证: 'vehicle', 捕捞证: 'fishing' }[name],
    marks[name],
    name,
    rowForms[name].map((field) => [field.name, field.sample]),
  )
