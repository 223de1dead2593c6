import type { SimpleParty } from '@/api/case/simple'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { DECISION_NAME, signingFault } from '@/rules/decisionForm'
import { fullCourtName, paddedDayText, dayText, type Remedies } from '@/rules/penaltySentence'
import { ON_THE_SPOT_DECISION, sealStates } from '@/rules/sealProcess'
import { answer, refuse } from '../../../server/answer'
import { areFileStoreAddresses } from '../../../server/files'
import { now } from '../../../server/now'
import { refuseUnlessMayChange, mayChange } from '../../../server/rights'
import { ownSetting, setting } from '../../../server/settings'
import { hasStandIns } from '../../../server/standIn'
import { limitTries } from '../../../server/tries'
import type { Account } from '../../accounts'
import { sealOf } from '../../units'
import { addSealable } from '../../workflow/seals'
import { storePaper, storeOverprint, refuseUnlessPrintable } from '../keptPaper'
import {
  caseOfficerOf,
  noParty,
  partyWithoutForeignReference,
  requireTwoOrMoreOfUnit,
  moveTypedNameToPerson,
} from '../party'
import {
  decisionPaper,
  emptyCase,
  isProduced,
  saveSigning,
  requireSimpleCase,
  shownCase,
  simpleCases,
  type SimpleCase,
} from './cases'
import { changeSimpleCase } from './change'

/**
 * The operations on the decision of a fine on the spot. Officers change its parts one by one, then it is signed, sealed
 * and printed.
 */

answer(summaryProcedureApi.saveOfficeName, ({ params: { id, officeName }, user }) => {
  if (!officeName.trim()) refuse('请输入处罚机关')
  changeSimpleCase(id, user, { officeName: officeName.trim() })
})

export function saveParty(
  caseId: string,
  { checkObjectsDirectoryId: objectDirectoryId, ...sent }: SimpleParty,
  user: Account,
) {
  const party = { ...noParty, ...partyWithoutForeignReference({ ...sent, objectDirectoryId }, user) }
  changeSimpleCase(caseId, user, { simpleObjectVO: moveTypedNameToPerson(party) })
}
answer(summaryProcedureApi.newSaveCheckObject, ({ params, user }) =>
  saveParty(params.simpleProcedureId, params, user),
)
answer(summaryProcedureApi.newSaveIllegalDesc, ({ params: { id, illegalDesc }, user }) => {
  changeSimpleCase(id, user, { illegalDesc: illegalDesc.trim() })
})

/** Saves what the decision tells the party about appeals, and notes that an officer has seen it (`informed`). */
export function saveRemedies({ id, litigationUnit, ...others }: Remedies & { id: string }, user: Account) {
  changeSimpleCase(id, user, {
    ...others,
    litigationUnit: fullCourtName(litigationUnit.trim()),
    informed: true,
  })
}
answer(summaryProcedureApi.newSaveNotification, ({ params, user }) => saveRemedies(params, user))
answer(summaryProcedureApi.newSavePunishLocation, ({ params: { id, punishLocation }, user }) => {
  changeSimpleCase(id, user, { punishLocation: punishLocation.trim() })
})
answer(summaryProcedureApi.saveSimplePerson, ({ params: { id, simplePersonList }, user }) => {
  changeSimpleCase(id, user, { personList: requireTwoOrMoreOfUnit(simplePersonList, user) })
})

const MOST_USED = 12

/** The officers with whom the user has had most cases, himself among them. */
answer(summaryProcedureApi.selectUsedLawPerson, ({ user }) => {
  const casesOfUnit = simpleCases.where('unitId', user.unitId)
  const ownCases = casesOfUnit.filter(({ personList }) => personList.some(({ userId }) => userId === user.id))
  const caseCounts = new Map<string, number>()
  for (const { personList } of ownCases)
    for (const { userId } of personList) caseCounts.set(userId, (caseCounts.get(userId) ?? 0) + 1)
  const mostUsed = [...caseCounts].sort(([, a], [, b]) => b - a).slice(0, MOST_USED)
  return mostUsed.map(([userId]) => caseOfficerOf(userId))
})

answer(summaryProcedureApi.saveMakeTime, ({ params: { id, makeTime }, user }) => {
  if (!dayText(makeTime)) refuse('日期有误')
  // Without `dayPicked`, the next change of the decision's words would set the day to that of the change.
  changeSimpleCase(id, user, { makeTime: paddedDayText(makeTime), dayPicked: true })
})

/** Answers the address of the paper. */
export async function printDecision(record: SimpleCase) {
  const { id } = record
  const decision = decisionPaper(record)
  refuseUnlessPrintable(decision)
  const file = await storePaper(decision, DECISION_NAME, record)
  // While the paper was made, somebody may have changed the case or deleted it. So only the file is saved.
  if (file !== record.file && simpleCases.get(id)) simpleCases.save({ id, file })
  return file.address
}

/**
 * Makes the sheet that a printer puts over the unit's printed form, and answers its address. What the decision says
 * even for an empty case is left out, because it stands on the form already.
 */
export const overprintOfDecision = (record: SimpleCase) =>
  storeOverprint(
    decisionPaper(record, { onForm: true }),
    decisionPaper(emptyCase, { onForm: true }),
    DECISION_NAME,
  )

const printDecisionById = (id: string, user: Account) => printDecision(requireSimpleCase(id, user).simpleCase)

answer(summaryProcedureApi.newPreview, ({ params, user }) => printDecisionById(params.id, user))
answer(summaryProcedureApi.newTaoDaDownload, ({ params, user }) =>
  overprintOfDecision(requireSimpleCase(params.id, user).simpleCase),
)

/**
 * Ends the operation if the decision can't be signed or sealed yet. It has to be produced, which means that it got its
 * facts and its number. Even then it lacks its penalty again (`decided` is false) if a colleague has chosen another act
 * since.
 */
function refuseUnlessSignable(record: SimpleCase) {
  if (!isProduced(record) || !record.decided) refuse('请先完成处罚内容')
  const fault = signingFault(shownCase(record))
  if (fault) refuse(fault)
}

// The party may sign again after the seal, because this signature confirms that the sealed decision was received.
answer(summaryProcedureApi.newSaveLitigantSign, ({ params: { id, litigantSign }, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  refuseUnlessSignable(simpleCase)
  if (!litigantSign || !areFileStoreAddresses(litigantSign, 'evidenceSign/')) refuse('签名失败')
  saveSigning(simpleCase, { litigantSign, litigantTime: now() })
})

/** An officer may try the seal's password ten times in a quarter of an hour. */
const sealTries = limitTries('seal', 10, 15 * 60_000)

/** Seals a decision at once, without an approval, for an officer who knows the password of the seal. */
answer(summaryProcedureApi.newSaveCompanySign, ({ params: { id, password }, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  refuseUnlessSignable(simpleCase)
  sealTries.countOrRefuse(user.id)
  // Everybody can read the default password in the source. So it counts only while no other machine can reach the
  // back end, which is when `hasStandIns` is true.
  // `setting` answers the default if the unit has set no password, `ownSetting` answers nothing then.
  const expected = hasStandIns ? setting('SEAL_PASSWORD') : ownSetting('SEAL_PASSWORD')
  if (!expected) refuse('未设置电子签章密码，请联系管理员')
  if (password !== expected) refuse('密码错误', 'A0210')
  sealTries.forget(user.id)
  if (simpleCase.examineStatus === sealStates.running) refuse('文书正在审批中')
  const seal = sealOf(user.unitId) ?? refuse('本单位暂无电子签章')
  saveSigning(simpleCase, { examineStatus: sealStates.sealed, seal })
})

addSealable(ON_THE_SPOT_DECISION, {
  find: (id) => simpleCases.get(id),
  mayRequestSeal(id, user) {
    const { caseInfo, simpleCase } = requireSimpleCase(id, user)
    refuseUnlessSignable(simpleCase)
    return mayChange(caseInfo, user)
  },
  change(id, change) {
    saveSigning(simpleCases.get(id)!, change)
  },
  paper: printDecisionById,
})
