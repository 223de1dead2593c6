import { onsitePunishApi, type OnsitePunish } from '@/api/onsitePunish'
import { clauseFromOnsite, penaltyFromOnsite, penaltyToOnsite } from '@/rules/onsitePenalty'
import { clauseText, VIOLATED, withClauses } from '@/rules/penaltyClauses'
import { penaltyFault, penaltyLines, penaltySentence, remedySentence } from '@/rules/penaltySentence'
import { sealStates } from '@/rules/sealProcess'
import { partsOf, type Sentence } from '@/rules/sentence'
import { answer, refuse } from '../../../server/answer'
import { refuseUnlessMayChange, mayChange, showUpdateFor } from '../../../server/rights'
import { refuseIfChanged } from '../../../server/unchanged'
import type { Account } from '../../accounts'
import { checkObjects, shownObject } from '../../checkObject'
import { requireTask } from '../../checklist/tasks'
import { lawParam } from '../../common'
import { sealOf } from '../../units'
import { plans } from '../../workPlan/plans'
import { requireTwoOrMoreOfUnit } from '../party'
import { addProductIfMissing } from '../products'
import {
  isProduced,
  requireSimpleCase,
  remediesOf,
  saveSigning,
  shownCase,
  simpleCases,
  today,
  type SimpleCase,
} from './cases'
import { changeSimpleCase } from './change'
import { overprintOfDecision, printDecision, saveParty, saveRemedies } from './decision'
import { reserveCaseNumber, saveNumber, skipToNumber } from './number'
import { chooseAct, produceDecision } from './steps'

/** The operations of the older form of a fine on the spot. It works on the same cases as the newer one. */

const textOfSentence = (sentence: Sentence) =>
  partsOf(sentence)
    .map((part) => part.text)
    .join('')

function shownInOlderForm(one: SimpleCase, showUpdate: number): OnsitePunish {
  const shown = withClauses(shownCase(one))
  const nature = shown.simpleObjectVO.enterpriseNature
  const isNumbered = true
  const penalty = [penaltySentence(shown, nature), ...penaltyLines(shown, isNumbered)]
  return {
    ...shown,
    gpOnsiteObject: shown.simpleObjectVO,
    ...penaltyToOnsite({ ...one, lawEhaviorDesc: one.lawEhaviorDesc || one.lawEhaviorName }),
    // The older form takes an item with a text as filled in. So these two stay empty until an officer has decided the
    // penalty, and until he has seen what the decision tells the party about appeals (`informed`).
    clauseBasis: one.decided ? penalty.map(textOfSentence).join('') : '',
    informMatter: one.informed ? textOfSentence(remedySentence(shown, nature)) : '',
    showUpdate,
  }
}

answer(onsitePunishApi.detail, ({ params, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(params.id, user)
  return shownInOlderForm(simpleCase, showUpdateFor(caseInfo, user))
})

answer(onsitePunishApi.getCaseNo, ({ params, user }) => {
  const { year, lawBehaviour, officeName, lawTypeCode } = shownCase(
    requireSimpleCase(params.id, user).simpleCase,
  )
  return { year, lawBehaviour, officeName, ...reserveCaseNumber({ id: params.id, year, lawTypeCode }, user) }
})
answer(onsitePunishApi.onBlurGetCaseNo, ({ params, user }) => ({ no: reserveCaseNumber(params, user).no }))
answer(onsitePunishApi.saveCaseNo, ({ params, user }) => {
  const { id, isSkipNumber } = params
  const officeName = params.officeName.trim() || refuse('请填写农业行政执法机关全称')
  saveNumber(params, user)
  if (isSkipNumber === 1) skipToNumber(params, user)
  changeSimpleCase(id, user, { officeName })
})

answer(onsitePunishApi.chooseCheckPerson, ({ params: { id, checkPersonIds }, user }) => {
  const chosen = checkPersonIds.split(',').map((userId) => ({ userId, userName: '', lawNumber: '' }))
  changeSimpleCase(id, user, { personList: requireTwoOrMoreOfUnit(chosen, user, '至少选择两个检查人员') })
})
answer(onsitePunishApi.getCheckObjectByTaskAssign, ({ params, user }) => {
  const { workPlanId, taskAssignId } = requireSimpleCase(params.id, user).simpleCase
  if (!workPlanId) return []
  return requireTask(workPlanId, taskAssignId, user).task.objectIds.map((id) =>
    shownObject(checkObjects.get(id)!),
  )
})
answer(onsitePunishApi.saveCheckObject, ({ params, user }) => saveParty(params.onsitePunishId, params, user))
answer(onsitePunishApi.chooseLawEhavior, ({ params, user }) =>
  chooseAct(params.id, params.lawEhaviorId, user),
)
answer(onsitePunishApi.saveIllegalDesc, ({ params: { id, illegalDesc }, user }) => {
  changeSimpleCase(id, user, { illegalDesc: illegalDesc.trim() })
})

answer(onsitePunishApi.saveClauseBasis, ({ params: { id, updateTime, ...sent }, user }) => {
  const penalty = penaltyFromOnsite(sent)
  const { simpleCase } = requireSimpleCase(id, user)
  const fault = penaltyFault(penalty, today(), simpleCase.correctionPeriodDate)
  if (fault) refuse(fault)
  refuseIfChanged(simpleCase, updateTime, user)
  changeSimpleCase(id, user, { ...penalty, decided: true })
})

answer(onsitePunishApi.getLawParamByNotification, ({ user: { unitId } }) => ({
  ...remediesOf(unitId),
  payFineBank: lawParam(unitId, 'pay_fine_bank'),
}))
answer(onsitePunishApi.saveNotification, ({ params, user }) => saveRemedies(params, user))
answer(onsitePunishApi.savePunishLocation, ({ params: { id, punishLocation }, user }) => {
  changeSimpleCase(id, user, { punishLocation: punishLocation.trim() })
})
answer(onsitePunishApi.saveViolationItem, ({ params: { id, lawList }, user }) => {
  const violated = lawList.map((clause) => clauseFromOnsite({ ...clause, dataType: VIOLATED }))
  changeSimpleCase(id, user, (record) => {
    const otherClauses = record.lawList.filter((clause) => clause.type !== VIOLATED)
    const quotesClauses = record.isShowDesc === '1'
    return {
      lawList: [...violated, ...otherClauses],
      violateClause: clauseText(violated, quotesClauses),
    }
  })
})
answer(onsitePunishApi.gpOnsiteProductSave, ({ params: { onsitePunishId, ...product }, user }) =>
  addProductIfMissing({ ...product, gpId: '', simpleProcedureId: onsitePunishId }, user),
)

/** Answers whether the decision is sealed (`writ`), and whether the unit has a seal (`sign`): 1 yes, 2 no. */
answer(onsitePunishApi.isExistsCompanySign, ({ params, user }) => ({
  writ: requireSimpleCase(params.id, user).simpleCase.seal ? 1 : 2,
  sign: sealOf(user.unitId) ? 1 : 2,
}))
answer(onsitePunishApi.disableCompanySign, ({ params: { id }, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  if (simpleCase.examineStatus === sealStates.running) refuse('文书正在审批中')
  saveSigning(simpleCase, { examineStatus: sealStates.none, seal: '' })
})

/**
 * Produces the decision of a case if its penalty is decided but the decision wasn't produced yet, and answers the case.
 * The older form has no step for this, so it happens when an officer of the case first looks at the paper.
 */
function produceMissingDecision(id: string, user: Account) {
  const { caseInfo, simpleCase } = requireSimpleCase(id, user)
  const mayBeProduced = !isProduced(simpleCase) && simpleCase.decided && mayChange(caseInfo, user)
  return mayBeProduced ? produceDecision(id, user) : simpleCase
}

/**
 * The case whose decision is previewed. The unit whose work plan led to the case may see the preview, too, but doesn't
 * produce the decision by that.
 */
function prepareForPreview(id: string, user: Account) {
  const record = simpleCases.get(id)
  const isOfOtherUnit = record && record.unitId !== user.unitId
  if (isOfOtherUnit && plans.get(record.workPlanId)?.unitId === user.unitId) return record
  return produceMissingDecision(id, user)
}

answer(onsitePunishApi.preview, ({ params, user }) => printDecision(prepareForPreview(params.id, user)))
answer(onsitePunishApi.taoDaDownload, ({ params, user }) =>
  overprintOfDecision(produceMissingDecision(params.id, user)),
)
