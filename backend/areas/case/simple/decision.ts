import type { SimpleParty } from '@/api/case/simple'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { signingFault } from '@/rules/decisionForm'
import { courtName, paddedDayText, dayText, type Remedies } from '@/rules/penaltySentence'
import { answer, refuse } from '../../../server/answer'
import { areStoredFiles } from '../../../server/files'
import { now } from '../../../server/now'
import { refuseUnlessMayChange, mayChange } from '../../../server/rights'
import { ownSetting, setting } from '../../../server/settings'
import { hasStandIns } from '../../../server/standIn'
import { limitTries } from '../../../server/tries'
import type { Account } from '../../accounts'
import { sealOf } from '../../units'
import { addSealable } from '../../workflow/seals'
import { storePaper, paperOnForm, refuseUnlessPrintable } from '../keptPaper'
import { lawPerson, noParty, acceptedParty, twoOrMoreOfficers, typedNameAsPerson } from '../party'
import {
  decisionPaper,
  emptyCase,
  saveSigning,
  PRODUCED,
  readSimpleCase,
  shownCase,
  simpleCases,
  type SimpleCase,
} from './cases'
import { changeSimpleCase } from './change'

/** The decision: each of its parts is changed by itself, then signed, sealed and printed. */
export const DECISION_NAME = '当场行政处罚决定书'

answer(summaryProcedureApi.saveOfficeName, ({ params: { id, officeName }, user }) => {
  if (!officeName.trim()) refuse('请输入处罚机关')
  changeSimpleCase(id, user, { officeName: officeName.trim() })
})
export function saveParty(
  caseId: string,
  { checkObjectsDirectoryId: objectDirectoryId, ...sent }: SimpleParty,
  user: Account,
) {
  const party = { ...noParty, ...acceptedParty({ ...sent, objectDirectoryId }, user) }
  changeSimpleCase(caseId, user, { simpleObjectVO: typedNameAsPerson(party) })
}
answer(summaryProcedureApi.newSaveCheckObject, ({ params, user }) =>
  saveParty(params.simpleProcedureId, params, user),
)
answer(summaryProcedureApi.newSaveIllegalDesc, ({ params: { id, illegalDesc }, user }) => {
  changeSimpleCase(id, user, { illegalDesc: illegalDesc.trim() })
})
export function saveRemedies({ id, litigationUnit, ...others }: Remedies & { id: string }, user: Account) {
  changeSimpleCase(id, user, { ...others, litigationUnit: courtName(litigationUnit.trim()), informed: true })
}
answer(summaryProcedureApi.newSaveNotification, ({ params, user }) => saveRemedies(params, user))
answer(summaryProcedureApi.newSavePunishLocation, ({ params: { id, punishLocation }, user }) => {
  changeSimpleCase(id, user, { punishLocation: punishLocation.trim() })
})
answer(summaryProcedureApi.saveSimplePerson, ({ params: { id, simplePersonList }, user }) => {
  changeSimpleCase(id, user, { personList: twoOrMoreOfficers(simplePersonList, user) })
})
const MOST_USUAL = 12

answer(summaryProcedureApi.selectUsedLawPerson, ({ user }) => {
  const times = new Map<string, number>()
  for (const { personList } of simpleCases.where('unitId', user.unitId))
    if (personList.some(({ userId }) => userId === user.id))
      for (const { userId } of personList) times.set(userId, (times.get(userId) ?? 0) + 1)
  return [...times]
    .sort(([, a], [, b]) => b - a)
    .slice(0, MOST_USUAL)
    .map(([userId]) => lawPerson(userId))
})
answer(summaryProcedureApi.saveMakeTime, ({ params: { id, makeTime }, user }) => {
  if (!dayText(makeTime)) refuse('日期有误')
  changeSimpleCase(id, user, { makeTime: paddedDayText(makeTime), dayPicked: true })
})

const paper = (id: string, user: Account) => printDecision(readSimpleCase(id, user).record)

export async function printDecision(record: SimpleCase) {
  const { id } = record
  const decision = decisionPaper(record)
  refuseUnlessPrintable(decision)
  const file = await storePaper(decision, DECISION_NAME, record)
  // The record may have gone on while the paper was made.
  if (file !== record.file && simpleCases.get(id)) simpleCases.save({ id, file })
  return file.address
}

export const decisionOnForm = (record: SimpleCase) =>
  paperOnForm(decisionPaper(record, true), decisionPaper(emptyCase, true), DECISION_NAME)

answer(summaryProcedureApi.newPreview, ({ params, user }) => paper(params.id, user))
answer(summaryProcedureApi.newTaoDaDownload, ({ params, user }) =>
  decisionOnForm(readSimpleCase(params.id, user).record),
)

/** Another act may have taken the penalty away since the paper was made. */
function signable(record: SimpleCase) {
  if (record.page !== PRODUCED || !record.decided) refuse('请先完成处罚内容')
  const fault = signingFault(shownCase(record))
  if (fault) refuse(fault)
}

answer(summaryProcedureApi.newSaveLitigantSign, ({ params: { id, litigantSign }, user }) => {
  const { caseInfo, record } = readSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  signable(record)
  if (!litigantSign || !areStoredFiles(litigantSign, 'evidenceSign/')) refuse('签名失败')
  saveSigning(record, { litigantSign, litigantTime: now() })
})

const sealTries = limitTries('seal', 10, 15 * 60_000)

/** The seal's password is the unit's own, kept by its administrator. */
answer(summaryProcedureApi.newSaveCompanySign, ({ params: { id, password }, user }) => {
  const { caseInfo, record } = readSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  signable(record)
  sealTries.count(user.id)
  const expected = (hasStandIns ? setting : ownSetting)('SEAL_PASSWORD')
  if (!expected) refuse('未设置电子签章密码，请联系管理员')
  if (password !== expected) refuse('密码错误', 'A0210')
  sealTries.forget(user.id)
  if (record.examineStatus === 2) refuse('文书正在审批中')
  const seal = sealOf(user.unitId) ?? refuse('本单位暂无电子签章')
  saveSigning(record, { examineStatus: 3, seal })
})

addSealable('gp_punish_decision', {
  find: (id) => simpleCases.get(id),
  mayAsk(id, user) {
    const { caseInfo, record } = readSimpleCase(id, user)
    signable(record)
    return mayChange(caseInfo, user)
  },
  change: (id, change) => void saveSigning(simpleCases.get(id)!, change),
  paper,
})
