import type { LawPerson } from '@/api/case/investigation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { partyName } from '@/rules/checkObject'
import { sealStates } from '@/rules/sealProcess'
import { answer, page, refuse, suggestions } from '../../../server/answer'
import { latestFirst, now } from '../../../server/now'
import { refuseUnlessMayDelete, showUpdateFor } from '../../../server/rights'
import type { Account } from '../../accounts'
import { requireTask } from '../../checklist/tasks'
import { documentsOfCase, removeDocuments } from '../caseDocuments'
import {
  caseActOf,
  caseOfficerOf,
  noParty,
  requireAllOfUnit,
  partyWithoutForeignReference,
  moveTypedNameToPerson,
} from '../party'
import { addProductIfMissing } from '../products'
import {
  newCaseFields,
  lawTypeShortName,
  numberOf,
  requireSimpleCase,
  shownCase,
  shownParty,
  simpleCases,
} from './cases'
import { removeProductsAndLicences } from './rows'

const casesOfUnit = (user: Account, checklistId?: string) =>
  simpleCases
    .where('unitId', user.unitId)
    .filter((one) => !checklistId || one.checklistId === checklistId)
    .sort((a, b) => latestFirst(a.createTime, b.createTime) || Number(b.id) - Number(a.id))

answer(summaryProcedureApi.newList, ({ params, user }) => {
  const searchKey = (params.searchKey ?? '').trim()
  const matches = casesOfUnit(user, params.checklistId).filter(
    (one) => numberOf(one).includes(searchKey) || partyName(one.simpleObjectVO).includes(searchKey),
  )
  return page(matches, params, (one) => ({
    id: one.id,
    caseNo: numberOf(one),
    createTime: one.createTime,
    simpleObjectVO: shownParty(one),
    personStr: one.personList.map((officer) => officer.userName).join(','),
  }))
})

// By its type, this operation answers only the ids of the cases.
answer(summaryProcedureApi.list, ({ params, user }) => page(casesOfUnit(user, params.checklistId), params))

answer(summaryProcedureApi.simpleProcedureLenovo, ({ params, user }) =>
  suggestions(
    casesOfUnit(user)
      .map(numberOf)
      .filter((number) => number && number.includes(params.searchKey.trim())),
  ),
)

/** The officer who begins the case stands first. */
function officersOfNewCase(sent: LawPerson[] | undefined, user: Account) {
  const others = requireAllOfUnit(sent ?? [], user).filter((one) => one.userId !== user.id)
  return [caseOfficerOf(user.id), ...others]
}

answer(summaryProcedureApi.createSimpleProcedure, ({ params, user }) => {
  const lawTypeCode = params.lawTypeCode ?? ''
  if (!lawTypeShortName(lawTypeCode)) refuse('请选择执法类别')
  const { workPlanId = '', taskAssignId = '', checkObjectsDirectoryId: objectDirectoryId } = params
  const task = workPlanId ? requireTask(workPlanId, taskAssignId, user).task : undefined
  const party = {
    ...noParty,
    ...partyWithoutForeignReference({ ...params, objectDirectoryId }, user),
    // An officer may refer to an object of another unit if his task sends him there.
    ...(task?.objectIds.includes(objectDirectoryId) && { objectDirectoryId }),
  }
  if (!partyName(party)) refuse('请输入当事人')
  const act = params.lawEhaviorId ? caseActOf(params.lawEhaviorId) : undefined
  const saved = simpleCases.save({
    ...newCaseFields(user.unitId, now()),
    createById: user.id,
    lawTypeCode,
    checklistId: params.checklistId ?? '',
    workPlanId,
    taskAssignId: task?.taskAssignId ?? '',
    // If the officer only typed the party's name, the app sends it as the name of a business.
    simpleObjectVO: moveTypedNameToPerson(party),
    personList: officersOfNewCase(params.personVOList, user),
    ...(act && { lawEhaviorId: act.lawEhaviorId, lawEhaviorName: act.lawEhaviorName }),
  })
  for (const product of params.productVOList ?? [])
    addProductIfMissing({ ...product, gpId: '', simpleProcedureId: saved.id }, user)
  return saved.id
})

answer(summaryProcedureApi.newDelete, ({ params, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(params.id, user)
  refuseUnlessMayDelete(user, caseInfo)
  const papers = documentsOfCase(caseInfo).flatMap(({ records }) => records)
  if ([simpleCase, ...papers].some((one) => one.examineStatus === sealStates.running))
    refuse('文书审批中，不能删除')
  removeDocuments(caseInfo)
  removeProductsAndLicences(simpleCase.id)
  simpleCases.remove(simpleCase.id)
})

answer(summaryProcedureApi.newDetail, ({ params, user }) =>
  shownCase(requireSimpleCase(params.id, user).simpleCase),
)

answer(summaryProcedureApi.newSelectDocumentDetail, ({ params, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(params.id, user)
  const documents = documentsOfCase(caseInfo)
  const recordsOfKind = (code: string) => documents.find(({ kind }) => kind.code === code)?.records ?? []
  const evidenceNames = recordsOfKind('gp_proof_image').map(({ listRow }) =>
    String(listRow.typeName || '证据提取单'),
  )
  return {
    ...shownCase(simpleCase),
    gpProofImageTypeNames: [...new Set(evidenceNames)].join(),
    gpProofSiterecordList: recordsOfKind('gp_proof_siterecord').map((one) => ({ id: one.id })),
    showUpdate: showUpdateFor(caseInfo, user),
  }
})
