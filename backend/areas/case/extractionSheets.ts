import { proofImageApi, type ExtractionItem, type StoredItem } from '@/api/case/extraction'
import type { CaseReference } from '@/api/case/investigation'
import { extractionPaper } from '../../documents/papers/extraction'
import { answer, num, refuse } from '../../server/answer'
import { areStoredFiles } from '../../server/files'
import { refuseUnlessMayChange } from '../../server/rights'
import type { Account } from '../accounts'
import { caseDocuments } from './caseDocuments'
import { readCaseInfo, recordsOfCase } from './caseInfo'
import { checkedOfficers, twoOrMoreOfficers } from './party'
import { createTemplate, templateRow, mayUse, templates } from './templates'

const REPEAT = 'A0507'

type Item = Partial<ExtractionItem>

const byPlace = (a: Item, b: Item) => num(a.orderNo) - num(b.orderNo)

const items = caseDocuments<ExtractionItem>(
  'extractionSheet',
  { ...proofImageApi, sign: undefined },
  {
    row: ({ typeName, type, images, sign, classifyName, classifyOrderNo, orderNo, ...about }) => ({
      proofId: about.gpId || about.simpleProcedureId,
      typeName,
      type,
      images,
      sign,
      classifyName,
      classifyOrderNo,
      orderNo,
    }),
    filterList: (all, { classifyName }) =>
      all.filter((one) => one.classifyName === classifyName).sort(byPlace),
    extraFields: ({ personDTO, lawUserDTOList }) =>
      ({
        person: JSON.stringify(personDTO),
        lawUser: JSON.stringify(lawUserDTOList),
        personDTO: undefined,
        lawUserDTOList: undefined,
      }) satisfies Partial<StoredItem & ExtractionItem>,
    // What is still to be gathered is no evidence yet.
    isPlaceholder: (one) => !one.images,
    paper: extractionPaper,
    accept({ personDTO, lawUserDTOList, ...sent }, { user }) {
      if (!areStoredFiles(sent.images ?? '')) refuse('文件有误，请重新上传')
      return {
        ...sent,
        ...(personDTO && { personDTO: checkedOfficers([personDTO], user)[0] }),
        ...(lawUserDTOList?.length && { lawUserDTOList: twoOrMoreOfficers(lawUserDTOList, user) }),
      }
    },
  },
)

const sheetOf = (reference: CaseReference, user: Account) =>
  recordsOfCase(items.records, readCaseInfo(reference, user))

/** A type is what its items say: its name, and its place on the sheet. */
function classesOf(reference: CaseReference, user: Account) {
  const sheet = sheetOf(reference, user)
  const names = [...new Set(sheet.map((one) => one.classifyName ?? ''))]
  return names
    .map((classifyName) => {
      const own = sheet.filter((one) => (one.classifyName ?? '') === classifyName)
      return {
        classifyName,
        classifyOrderNo: Math.min(...own.map((one) => num(one.classifyOrderNo, 1))),
        writCount: own.filter((one) => one.images).length,
        proofId: reference.gpId || reference.simpleProcedureId,
      }
    })
    .sort((a, b) => a.classifyOrderNo - b.classifyOrderNo)
}

answer(proofImageApi.findClassifyListApp, ({ params, user }) => classesOf(params, user))

answer(proofImageApi.verifyTypeName, ({ params, user }) => {
  const { classifyName, typeName, gpProofImageId } = params
  const taken = sheetOf(params, user).some(
    (one) => one.classifyName === classifyName && one.typeName === typeName && one.id !== gpProofImageId,
  )
  if (taken) refuse('证据名称重复', REPEAT)
})

answer(proofImageApi.verifyClassifyName, ({ params, user }) => {
  const { classifyName, oldClassifyName } = params
  const taken = classesOf(params, user).some((one) => one.classifyName === classifyName)
  if (taken && classifyName !== oldClassifyName) refuse('证据类型名称重复', REPEAT)
})

answer(proofImageApi.saveClassifyApp, ({ params, user }) => {
  for (const { images, type, oldTypeName: _, oldClassifyName: __, proofId: ___, ...row } of params) {
    const known = items.records.get(row.gpProofImageId)
    // What holds something stays of its kind, whatever a row says that was read before.
    items.save({ ...row, ...(!known && { images }), ...(!known?.images && { type }) }, user)
  }
})

answer(proofImageApi.classifySort, ({ params, user }) => {
  for (const { classifyName, classifyOrderNo, ...reference } of params)
    for (const one of sheetOf(reference, user).filter((item) => item.classifyName === classifyName))
      items.save({ gpProofImageId: one.id, classifyOrderNo }, user)
})

answer(proofImageApi.deleteClassify, ({ params, user }) => {
  for (const one of sheetOf(params, user).filter((item) => item.classifyName === params.classifyName))
    items.remove(one.id, user)
})

answer(proofImageApi.photoAi, ({ params, user }) => void readCaseInfo(params, user))

answer(proofImageApi.sign, ({ params, user }) => {
  const { sign, signContent, signType, ...about } = params
  const isWitness = num(signType) === 1
  items.signOrSave({ ...about, ...(isWitness ? { witnessSign: sign } : { sign, signContent }) }, user)
})

answer(proofImageApi.createTemplateApp, ({ params, user }) => {
  const { lawTypeCode } = readCaseInfo(params, user)
  const { templateName, limitCtrl } = params
  const classes = classesOf(params, user).map((one) => one.classifyName)
  const slots = sheetOf(params, user)
    .sort(
      (a, b) =>
        classes.indexOf(a.classifyName ?? '') - classes.indexOf(b.classifyName ?? '') || byPlace(a, b),
    )
    .map(({ classifyName = '', typeName = '', type = 1 }) => ({ classifyName, typeName, type }))
  createTemplate({ templateName, limitCtrl, officialDoc: 'image', lawTypeCode, slots }, user)
})

const usable = (id: string, user: Account) => {
  const found = templates.get(id)
  return found && mayUse(found, user) ? (found.slots ?? []) : refuse('模板不存在')
}

answer(proofImageApi.listBySelf, ({ params, user }) =>
  templates
    .filter(
      (one) =>
        one.officialDoc === 'image' &&
        mayUse(one, user) &&
        (!one.lawTypeCode || !params.lawType || one.lawTypeCode === params.lawType),
    )
    .map(templateRow),
)

answer(proofImageApi.findTypeNameByClassifyName, ({ params, user }) =>
  usable(params.templateId, user)
    .filter((one) => one.classifyName === params.classifyName)
    .map(({ typeName }) => ({ typeName })),
)

/** What the sheet already has is not asked for again. */
answer(proofImageApi.importTemplate, ({ params, user }) => {
  const { templateId, ...reference } = params
  refuseUnlessMayChange(readCaseInfo(reference, user), user)
  for (const { classifyName, typeName, type } of usable(templateId, user)) {
    const classes = classesOf(reference, user)
    const known = classes.find((one) => one.classifyName === classifyName)
    const own = sheetOf(reference, user).filter((one) => one.classifyName === classifyName)
    if (own.some((one) => one.typeName === typeName)) continue
    items.save(
      {
        ...reference,
        classifyName,
        classifyOrderNo: known?.classifyOrderNo ?? num(classes.at(-1)?.classifyOrderNo) + 1,
        orderNo: own.length + 1,
        typeName,
        type,
        images: '',
      },
      user,
    )
  }
})
