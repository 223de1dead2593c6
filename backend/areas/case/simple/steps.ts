import { summaryProcedureApi } from '@/api/summaryProcedure'
import { BASIS, handTypedClauses, VIOLATED, type DiscretionStandard } from '@/rules/penaltyClauses'
import { BY_DATE, penaltyFault } from '@/rules/penaltySentence'
import { acts, type SampleAct } from '../../../sample/laws'
import { answer, refuse } from '../../../server/answer'
import { refuseIfChanged } from '../../../server/unchanged'
import type { Account } from '../../accounts'
import { customAct } from '../../customActs'
import { actOf } from '../party'
import { PRODUCED, readSimpleCase, today, undecided } from './cases'
import { changeSimpleCase, factsOf, updatedFacts } from './change'
import { clausesOf } from './clauses'
import { assignNumber } from './number'

const PRODUCTS = 1
/** Law types whose cases ask for licences instead: machinery and fishing. */
const licences: Record<string, { name: string; formType: number }> = {
  8: { name: '驾驶证、行驶证', formType: 2 },
  9: { name: '渔具、渔获物', formType: 3 },
}

answer(summaryProcedureApi.getNavigationBar, ({ params, user }) => {
  const { lawTypeCode, lawEhaviorId } = readSimpleCase(params.id, user).record
  const { name, formType } = licences[lawTypeCode] ?? { name: '涉案产品', formType: PRODUCTS }
  const withProducts = customAct(lawEhaviorId, user)?.withProducts ?? true
  return [
    { id: '1', name: '违法行为', formType: 0, scanFlag: 0 },
    ...(withProducts ? [{ id: '2', name, formType, scanFlag: formType === PRODUCTS ? 1 : 0 }] : []),
    { id: '3', name: '处罚内容', formType: 0, scanFlag: 0 },
  ]
})

export function chooseAct(id: string, lawEhaviorId: string, user: Account) {
  const lawEhaviorName =
    customAct(lawEhaviorId, user)?.name ?? actOf(lawEhaviorId)?.lawEhaviorName ?? refuse('违法行为不存在')
  changeSimpleCase(id, user, ({ lawEhaviorId: former, lawEhaviorName: formerName, illegalDesc }) => ({
    lawEhaviorId,
    lawEhaviorName,
    // Another act has clauses of its own, and facts that name the former one tell of that.
    ...(former !== lawEhaviorId && {
      ...undecided,
      illegalDesc: formerName && illegalDesc.includes(formerName) ? '' : illegalDesc,
    }),
  }))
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
  const { record } = readSimpleCase(id, user)
  const { lawEhaviorName, lawEhaviorDesc, correctionPeriodDate } = record
  const fault = penaltyFault(penalty, today(), correctionPeriodDate)
  if (fault) refuse(fault)
  // A colleague may have chosen another act while this penalty was written.
  if (![lawEhaviorName, lawEhaviorDesc].includes(penalty.lawEhaviorDesc ?? lawEhaviorName))
    refuse('违法行为已被他人修改，请退出后重新填写处罚内容')
  refuseIfChanged(record, updateTime, user)
  changeSimpleCase(id, user, {
    ...penalty,
    decided: true,
    informed: true,
    ...(!fined && { paymentType: '', payFineBank: '' }),
    ...(penalty.correctionPeriod !== BY_DATE && { correctionPeriodDate: '' }),
  })
})

/** The decision can be signed from here on. */
export function produceDecision(id: string, user: Account) {
  const { record } = readSimpleCase(id, user)
  if (!record.decided) refuse('请先完成处罚内容')
  const composed = factsOf(record)
  return changeSimpleCase(id, user, {
    page: PRODUCED,
    ...(record.illegalDesc ? updatedFacts(record) : { illegalDesc: composed, composed }),
    // A decision has a number at the latest when it is produced.
    no: record.no || assignNumber(record, user),
  })
}

answer(summaryProcedureApi.setVisitRecord, ({ params, user }) => {
  const { id, visitRecord } = params
  if (![1, 2, 3, PRODUCED].includes(visitRecord)) refuse('步骤有误')
  if (visitRecord === PRODUCED) produceDecision(id, user)
  else changeSimpleCase(id, user, { page: visitRecord })
})

/** The officer's words on discretion: no standard that others could be chosen beside. */
const typedStandard = (text: string): DiscretionStandard => ({
  lawDiscretionDataId: '',
  lawDiscretionDataName: '',
  lawDiscretionDataNo: '',
  lawDiscretionDataContent: '',
  lawDiscretionDataFull: text,
  lawLevel: '',
  circumstances: text,
})

/** Each region that issued standards for an act has its own; the first one's ids are the act's. */
export const standardsOf = (act: SampleAct, region = 0): DiscretionStandard[] => {
  const { lawName, contentList } = act.discretion[region]
  return contentList.map((content, i) => {
    const [lawLevel, circumstances] = content.split('：')
    return {
      lawDiscretionDataId: [act.id, ...(region ? [region] : []), i + 1].join('-'),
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
  const written = customAct(params.lawEhaviorId, user)
  if (written)
    return {
      rulationsVOList: [
        ...handTypedClauses(VIOLATED, written.violated),
        ...handTypedClauses(BASIS, written.basis),
      ],
      discretionVOList: written.discretion ? [typedStandard(written.discretion)] : [],
    }
  const act = acts.find((one) => one.id === params.lawEhaviorId) ?? refuse('违法行为不存在')
  return { rulationsVOList: clausesOf(act), discretionVOList: standardsOf(act) }
})
