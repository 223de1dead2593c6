import type { LawPerson } from '@/api/case/investigation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { partyName } from '@/rules/checkObject'
import { answer, page, refuse, suggestions } from '../../../server/answer'
import { latestFirst, now } from '../../../server/now'
import { refuseUnlessMayDelete, mayChange } from '../../../server/rights'
import type { Account } from '../../accounts'
import { requireTask } from '../../checklist/tasks'
import { documentsOfCase, removeDocuments } from '../caseDocuments'
import { actOf, lawPerson, noParty, checkedOfficers, acceptedParty, typedNameAsPerson } from '../party'
import { addProduct } from '../products'
import {
  newCaseFields,
  lawTypeOf,
  numberOf,
  readSimpleCase,
  shownCase,
  shownParty,
  simpleCases,
} from './cases'
import { removeInvolved } from './rows'

const ofUnit = (user: Account, checklistId?: string) =>
  simpleCases
    .where('unitId', user.unitId)
    .filter((one) => !checklistId || one.checklistId === checklistId)
    .sort((a, b) => latestFirst(a.createTime, b.createTime) || Number(b.id) - Number(a.id))

answer(summaryProcedureApi.newList, ({ params, user }) => {
  const key = (params.searchKey ?? '').trim()
  const found = ofUnit(user, params.checklistId).filter(
    (one) => !key || `${numberOf(one)}\n${partyName(one.simpleObjectVO)}`.includes(key),
  )
  return page(found, params, (one) => ({
    id: one.id,
    caseNo: numberOf(one),
    createTime: one.createTime,
    simpleObjectVO: shownParty(one),
    personStr: one.personList.map((officer) => officer.userName).join(','),
  }))
})

answer(summaryProcedureApi.list, ({ params, user }) => page(ofUnit(user, params.checklistId), params))

answer(summaryProcedureApi.simpleProcedureLenovo, ({ params, user }) =>
  suggestions(
    ofUnit(user)
      .map(numberOf)
      .filter((number) => number && number.includes(params.searchKey.trim())),
  ),
)

/** Who begins the case stands first. */
function officers(given: LawPerson[] | undefined, user: Account) {
  const others = checkedOfficers(given ?? [], user).filter((one) => one.userId !== user.id)
  return [lawPerson(user.id), ...others]
}

answer(summaryProcedureApi.createSimpleProcedure, ({ params, user }) => {
  const lawTypeCode = params.lawTypeCode ?? ''
  if (!lawTypeOf(lawTypeCode)) refuse('请选择执法类别')
  const { workPlanId = '', taskAssignId = '', checkObjectsDirectoryId: objectDirectoryId } = params
  const task = workPlanId ? requireTask(workPlanId, taskAssignId, user).task : undefined
  const party = {
    ...noParty,
    ...acceptedParty({ ...params, objectDirectoryId }, user),
    // Wherever an officer is sent, he knows whom he finds there.
    ...(task?.objectIds.includes(objectDirectoryId) && { objectDirectoryId }),
  }
  if (!partyName(party)) refuse('请输入当事人')
  const act = params.lawEhaviorId ? actOf(params.lawEhaviorId) : undefined
  const saved = simpleCases.save({
    ...newCaseFields(user.unitId, now()),
    createById: user.id,
    lawTypeCode,
    checklistId: params.checklistId ?? '',
    workPlanId,
    taskAssignId: task?.taskAssignId ?? '',
    simpleObjectVO: typedNameAsPerson(party),
    personList: officers(params.personVOList, user),
    ...(act && { lawEhaviorId: act.lawEhaviorId, lawEhaviorName: act.lawEhaviorName }),
  })
  for (const product of params.productVOList ?? [])
    addProduct({ ...product, gpId: '', simpleProcedureId: saved.id }, user)
  return saved.id
})

answer(summaryProcedureApi.newDelete, ({ params, user }) => {
  const { caseInfo, record } = readSimpleCase(params.id, user)
  refuseUnlessMayDelete(user, caseInfo)
  const papers = documentsOfCase(caseInfo).flatMap(({ records }) => records)
  if ([record, ...papers].some((one) => one.examineStatus === 2)) refuse('文书审批中，不能删除')
  removeDocuments(caseInfo)
  removeInvolved(record.id)
  simpleCases.remove(record.id)
})

answer(summaryProcedureApi.newDetail, ({ params, user }) => shownCase(readSimpleCase(params.id, user).record))

answer(summaryProcedureApi.newSelectDocumentDetail, ({ params, user }) => {
  const { caseInfo, record } = readSimpleCase(params.id, user)
  const documents = documentsOfCase(caseInfo)
  const ofKind = (code: string) => documents.find(({ kind }) => kind.code === code)?.records ?? []
  const sheets = ofKind('gp_proof_image')
  return {
    ...shownCase(record),
    gpProofImageTypeNames: [...new Set(sheets.map(({ row }) => String(row.typeName || '证据提取单')))].join(),
    gpProofSiterecordList: ofKind('gp_proof_siterecord').map((one) => ({ id: one.id })),
    showUpdate: mayChange(caseInfo, user) ? 1 : 2,
  }
})
