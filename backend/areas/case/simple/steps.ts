import { summaryProcedureApi } from '@/api/summaryProcedure'
import { BASIS, handTypedClauses, VIOLATED, type DiscretionStandard } from '@/rules/penaltyClauses'
import { BY_DATE, penaltyFault } from '@/rules/penaltySentence'
import { acts, type SampleAct } from '../../../sample/laws'
import { answer, refuse } from '../../../server/answer'
import { refuseIfChanged } from '../../../server/unchanged'
import type { Account } from '../../accounts'
import { customAct } from '../../customActs'
import { caseActOf } from '../party'
import { isProduced, PRODUCED, requireSimpleCase, today, undecidedPenalty, type SimpleCase } from './cases'
import { changeSimpleCase, composeFacts, recomposedFacts } from './change'
import { clausesOf } from './clauses'
import { assignNumber } from './number'
import { actMayInvolveProducts } from './rows'

/** The `formType` of a second step that asks for products. The first and the third step have 0. */
const PRODUCTS = 1
/**
 * Machinery and fishing, by the codes of their law types: there the second step asks for licences instead, and for
 * fishing also for gear and catch.
 */
const stepsWithoutProducts: Record<string, { name: string; formType: number }> = {
  8: { name: '驾驶证、行驶证', formType: 2 },
  9: { name: '渔具、渔获物', formType: 3 },
}

answer(summaryProcedureApi.getNavigationBar, ({ params, user }) => {
  const { simpleCase } = requireSimpleCase(params.id, user)
  const { name, formType } = stepsWithoutProducts[simpleCase.lawTypeCode] ?? {
    name: '涉案产品',
    formType: PRODUCTS,
  }
  // `scanFlag` 1 lets officers scan the codes on packages.
  const secondStep = { id: '2', name, formType, scanFlag: formType === PRODUCTS ? 1 : 0 }
  return [
    { id: '1', name: '违法行为', formType: 0, scanFlag: 0 },
    // An officer who words an act himself may say that it involves no products.
    ...(actMayInvolveProducts(simpleCase) ? [secondStep] : []),
    { id: '3', name: '处罚内容', formType: 0, scanFlag: 0 },
  ]
})

/** If the case had another act, the penalty is removed, and so are facts that name the former act. */
export function chooseAct(id: string, lawEhaviorId: string, user: Account) {
  const lawEhaviorName =
    customAct(lawEhaviorId, user)?.name ?? caseActOf(lawEhaviorId)?.lawEhaviorName ?? refuse('违法行为不存在')
  changeSimpleCase(id, user, (stored) => {
    // The same act, chosen again, leaves the penalty and the facts as they are.
    if (stored.lawEhaviorId === lawEhaviorId) return { lawEhaviorId, lawEhaviorName }
    // The penalty was decided by the clauses of the former act, and facts that name that act no longer hold.
    const factsNameFormerAct = stored.lawEhaviorName && stored.illegalDesc.includes(stored.lawEhaviorName)
    const illegalDesc = factsNameFormerAct ? '' : stored.illegalDesc
    return { lawEhaviorId, lawEhaviorName, ...undecidedPenalty, illegalDesc }
  })
}
answer(summaryProcedureApi.newChooseLawEhavior, ({ params, user }) =>
  chooseAct(params.id, params.lawEhaviorId, user),
)

answer(summaryProcedureApi.updateSimpleProcedure, ({ params: { id, ...others }, user }) => {
  changeSimpleCase(id, user, others)
})

answer(summaryProcedureApi.saveStepThird, ({ params, user }) => {
  const { id, updateTime, ...penalty } = params
  const fined = penalty.fineAmount.trim() !== ''
  const { simpleCase } = requireSimpleCase(id, user)
  const { lawEhaviorName, lawEhaviorDesc, correctionPeriodDate: storedDate } = simpleCase
  const fault = penaltyFault(penalty, today(), storedDate)
  if (fault) refuse(fault)
  // The form sends in `lawEhaviorDesc` how the case described the act when the officer opened it: in an officer's own
  // words or, without any, by the act's name. If the case has neither now, a colleague has chosen another act
  // meanwhile.
  const penalizedAct = penalty.lawEhaviorDesc ?? lawEhaviorName
  if (penalizedAct !== lawEhaviorName && penalizedAct !== lawEhaviorDesc)
    refuse('违法行为已被他人修改，请退出后重新填写处罚内容')
  refuseIfChanged(simpleCase, updateTime, user)
  changeSimpleCase(id, user, {
    ...penalty,
    decided: true,
    // The officer has seen on the form of the penalty what the decision tells the party about appeals.
    informed: true,
    ...(!fined && { paymentType: '', payFineBank: '' }),
    ...(penalty.correctionPeriod !== BY_DATE && { correctionPeriodDate: '' }),
  })
})

function factsForDecision(record: SimpleCase): Partial<SimpleCase> {
  // `recomposedFacts` leaves an officer's own words as they are, and composes only the system's anew.
  if (record.illegalDesc) return recomposedFacts(record)
  const firstFacts = composeFacts(record)
  return { illegalDesc: firstFacts, composed: firstFacts }
}

/** Completes the decision with its facts and its number, so that it can be signed. */
export function produceDecision(id: string, user: Account) {
  const { simpleCase } = requireSimpleCase(id, user)
  if (!simpleCase.decided) refuse('请先完成处罚内容')
  return changeSimpleCase(id, user, {
    page: PRODUCED,
    ...factsForDecision(simpleCase),
    // An officer may have chosen the number before.
    no: simpleCase.no || assignNumber(simpleCase, user),
  })
}

answer(summaryProcedureApi.setVisitRecord, ({ params, user }) => {
  const { id, visitRecord } = params
  if (![1, 2, 3, PRODUCED].includes(visitRecord)) refuse('步骤有误')
  if (visitRecord === PRODUCED) produceDecision(id, user)
  else
    changeSimpleCase(id, user, (stored) => {
      // A colleague may still be in the editor when the decision has been produced. His step is ignored then: with it,
      // the decision would no longer count as produced, and nobody could sign or seal it.
      const isReadyToSign = isProduced(stored) && stored.decided
      return isReadyToSign ? {} : { page: visitRecord }
    })
})

/** The words on discretion that an officer wrote for an act of his own, in the form of a published standard. */
const typedStandard = (text: string): DiscretionStandard => ({
  lawDiscretionDataId: '',
  lawDiscretionDataName: '',
  lawDiscretionDataNo: '',
  lawDiscretionDataContent: '',
  lawDiscretionDataFull: text,
  lawLevel: '',
  circumstances: text,
})

/**
 * The standards of discretion that one region has issued for an act. Ids of the first region's standards don't name the
 * region.
 */
export const standardsOf = (act: SampleAct, regionIndex = 0): DiscretionStandard[] => {
  const { lawName, contentList } = act.discretion[regionIndex]
  return contentList.map((content, i) => {
    const [lawLevel, circumstances] = content.split('：')
    return {
      lawDiscretionDataId: [act.id, ...(regionIndex ? [regionIndex] : []), i + 1].join('-'),
      lawDiscretionDataName: lawName,
      lawDiscretionDataNo: lawLevel,
      lawDiscretionDataContent: circumstances,
      lawDiscretionDataFull: `《${lawName}》“${content.replace(/。$/, '')}”`,
      lawLevel,
      circumstances,
    }
  })
}

answer(summaryProcedureApi.queryDetailByEhaviorId, ({ params, user }) => {
  const typedAct = customAct(params.lawEhaviorId, user)
  if (typedAct)
    return {
      rulationsVOList: [
        ...handTypedClauses(VIOLATED, typedAct.violated),
        ...handTypedClauses(BASIS, typedAct.basis),
      ],
      discretionVOList: typedAct.discretion ? [typedStandard(typedAct.discretion)] : [],
    }
  const act = acts.find((one) => one.id === params.lawEhaviorId) ?? refuse('违法行为不存在')
  return { rulationsVOList: clausesOf(act), discretionVOList: standardsOf(act) }
})
