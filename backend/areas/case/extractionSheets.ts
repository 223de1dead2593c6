import { proofImageApi, type ExtractionItem, type StoredItem } from '@/api/case/extraction'
import type { CaseReference } from '@/api/case/investigation'
import { ID_CARD } from '@/rules/evidenceKinds'
import { extractionPaper } from '../../documents/papers/extraction'
import { answer, num, refuse, REPEAT } from '../../server/answer'
import { areFileStoreAddresses } from '../../server/files'
import { refuseUnlessMayChange } from '../../server/rights'
import type { Account } from '../accounts'
import { caseDocuments } from './caseDocuments'
import { requireCaseInfo, recordsOfCase } from './caseInfo'
import { requireAllOfUnit, requireTwoOrMoreOfUnit } from './party'
import { createTemplate, templateRow, mayUse, templates } from './templates'

type Item = Partial<ExtractionItem>

/** The `officialDoc` of templates for extraction sheets. */
const SHEET_TEMPLATE = 'image'

const evidenceTypeOf = ({ classifyName = '' }: { classifyName?: string }) => classifyName

const byOrderNo = (a: Item, b: Item) => num(a.orderNo) - num(b.orderNo)

/**
 * The items of extraction sheets. An item is one piece of evidence, such as the photos of a shop, and is printed and
 * signed as a paper of its own. The sheet of a case is only the list of its items, sorted into types of evidence
 * (`classifyName`), which the papers don't name. An item's own name is its `typeName`, and its `type` is the kind of
 * its files, one of `rules/evidenceKinds.ts`.
 */
const items = caseDocuments<ExtractionItem>(
  'extractionSheet',
  // `sign` is answered below, because it sends the signatures of party and witness in the same field.
  { ...proofImageApi, sign: undefined },
  {
    row: ({
      gpId,
      simpleProcedureId,
      typeName,
      type,
      images,
      sign,
      classifyName,
      classifyOrderNo,
      orderNo,
    }) => ({
      proofId: gpId || simpleProcedureId,
      typeName,
      type,
      images,
      sign,
      classifyName,
      classifyOrderNo,
      orderNo,
    }),
    filterList: (all, query) =>
      all.filter((one) => evidenceTypeOf(one) === evidenceTypeOf(query)).sort(byOrderNo),
    // The app expects the officers of an item as texts of JSON, not as records.
    extraFields: ({ personDTO, lawUserDTOList }) =>
      ({
        person: JSON.stringify(personDTO),
        lawUser: JSON.stringify(lawUserDTOList),
        personDTO: undefined,
        lawUserDTOList: undefined,
      }) satisfies Partial<StoredItem & ExtractionItem>,
    // An item without files names evidence that is still to be gathered, so the case doesn't count it.
    isPlaceholder: (one) => !one.images,
    paper: extractionPaper,
    accept({ personDTO, lawUserDTOList, ...sent }, { user }) {
      if (!areFileStoreAddresses(sent.images ?? '')) refuse('文件有误，请重新上传')
      return {
        ...sent,
        ...(personDTO && { personDTO: requireAllOfUnit([personDTO], user)[0] }),
        ...(lawUserDTOList?.length && { lawUserDTOList: requireTwoOrMoreOfUnit(lawUserDTOList, user) }),
      }
    },
  },
)

const itemsOfCase = (reference: CaseReference, user: Account) =>
  recordsOfCase(items.records, requireCaseInfo(reference, user))

/**
 * The types of evidence of a case in their order. No record stores them: each item names its type and the place of
 * that type.
 */
function evidenceTypesOf(reference: CaseReference, user: Account) {
  const caseItems = itemsOfCase(reference, user)
  const names = new Set(caseItems.map(evidenceTypeOf))
  const evidenceTypes = [...names].map((classifyName) => {
    const members = caseItems.filter((one) => evidenceTypeOf(one) === classifyName)
    return {
      classifyName,
      classifyOrderNo: Math.min(...members.map((one) => num(one.classifyOrderNo, 1))),
      writCount: members.filter((one) => one.images).length,
      proofId: reference.gpId || reference.simpleProcedureId,
    }
  })
  return evidenceTypes.sort((a, b) => a.classifyOrderNo - b.classifyOrderNo)
}

const itemsOfEvidenceType = (reference: CaseReference, classifyName: string, user: Account) =>
  itemsOfCase(reference, user).filter((one) => evidenceTypeOf(one) === classifyName)

answer(proofImageApi.findClassifyListApp, ({ params, user }) => evidenceTypesOf(params, user))

answer(proofImageApi.verifyTypeName, ({ params, user }) => {
  const { classifyName, typeName, gpProofImageId } = params
  const isTaken = itemsOfEvidenceType(params, classifyName, user).some(
    (one) => one.typeName === typeName && one.id !== gpProofImageId,
  )
  if (isTaken) refuse('证据名称重复', REPEAT)
})

answer(proofImageApi.verifyClassifyName, ({ params, user }) => {
  const { classifyName, oldClassifyName } = params
  const isTaken = evidenceTypesOf(params, user).some((one) => one.classifyName === classifyName)
  if (isTaken && classifyName !== oldClassifyName) refuse('证据类型名称重复', REPEAT)
})

/**
 * Saves the items of a type of evidence as the officer has edited them. Their former names and `proofId` aren't stored.
 */
answer(proofImageApi.saveClassifyApp, ({ params, user }) => {
  for (const { images, type, oldTypeName: _, oldClassifyName: __, proofId: ___, ...item } of params) {
    const stored = items.records.get(item.gpProofImageId)
    // A colleague may have added files since the officer opened the type. A stored item therefore keeps its files and,
    // if it has files, also their `type`.
    items.save({ ...item, ...(!stored && { images }), ...(!stored?.images && { type }) }, user)
  }
})

answer(proofImageApi.classifySort, ({ params, user }) => {
  for (const { classifyName, classifyOrderNo, ...reference } of params)
    for (const { id } of itemsOfEvidenceType(reference, classifyName, user))
      items.save({ gpProofImageId: id, classifyOrderNo }, user)
})

answer(proofImageApi.deleteClassify, ({ params, user }) => {
  for (const { id } of itemsOfEvidenceType(params, params.classifyName, user)) items.remove(id, user)
})

// This back end can't look at pictures. It only checks that the officer may read the case.
answer(proofImageApi.photoAi, ({ params, user }) => void requireCaseInfo(params, user))

/**
 * Stores a new signature in the field of its signer. `signType` says who that is: 1 is the witness. If this signature
 * is stored already, the request is saved as an ordinary change of the item.
 */
answer(proofImageApi.sign, ({ params, user }) => {
  const { sign, signContent, signType, ...item } = params
  const signature = num(signType) === 1 ? { witnessSign: sign } : { sign, signContent }
  items.signOrSave({ ...item, ...signature }, user)
})

answer(proofImageApi.createTemplateApp, ({ params, user }) => {
  const { lawTypeCode } = requireCaseInfo(params, user)
  const { templateName, limitCtrl } = params
  const evidenceTypeNames = evidenceTypesOf(params, user).map((one) => one.classifyName)
  const placeOfEvidenceType = (item: Item) => evidenceTypeNames.indexOf(evidenceTypeOf(item))
  const caseItems = itemsOfCase(params, user).sort(
    (a, b) => placeOfEvidenceType(a) - placeOfEvidenceType(b) || byOrderNo(a, b),
  )
  // An item without a kind counts as an identity card, as in the app's form.
  const slots = caseItems.map(({ classifyName = '', typeName = '', type = ID_CARD }) => ({
    classifyName,
    typeName,
    type,
  }))
  createTemplate({ templateName, limitCtrl, officialDoc: SHEET_TEMPLATE, lawTypeCode, slots }, user)
})

/** The items that a template proposes. Refuses a template that the officer may not use. */
function slotsOf(templateId: string, user: Account) {
  const template = templates.get(templateId)
  if (!template || !mayUse(template, user)) refuse('模板不存在')
  return template.slots ?? []
}

/** The templates that the officer may use, not only his own. */
answer(proofImageApi.listBySelf, ({ params, user }) =>
  templates
    .filter(
      (one) =>
        one.officialDoc === SHEET_TEMPLATE &&
        mayUse(one, user) &&
        (!one.lawTypeCode || !params.lawType || one.lawTypeCode === params.lawType),
    )
    .map(templateRow),
)

answer(proofImageApi.findTypeNameByClassifyName, ({ params, user }) =>
  slotsOf(params.templateId, user)
    .filter((one) => one.classifyName === params.classifyName)
    .map(({ typeName }) => ({ typeName })),
)

/** Adds the items of a template that the sheet doesn't have yet. New types come last. */
answer(proofImageApi.importTemplate, ({ params, user }) => {
  const { templateId, ...reference } = params
  refuseUnlessMayChange(requireCaseInfo(reference, user), user)
  for (const { classifyName, typeName, type } of slotsOf(templateId, user)) {
    // The sheet is read again for each item, because the one before may have begun the type.
    const evidenceTypes = evidenceTypesOf(reference, user)
    const sameType = evidenceTypes.find((one) => one.classifyName === classifyName)
    const siblings = itemsOfEvidenceType(reference, classifyName, user)
    if (siblings.some((one) => one.typeName === typeName)) continue
    items.save(
      {
        ...reference,
        classifyName,
        classifyOrderNo: sameType?.classifyOrderNo ?? num(evidenceTypes.at(-1)?.classifyOrderNo) + 1,
        orderNo: siblings.length + 1,
        typeName,
        type,
        images: '',
      },
      user,
    )
  }
})
