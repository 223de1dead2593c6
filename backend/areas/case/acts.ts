import { gpBasicApi } from '@/api/case/investigation'
import { actClasses } from '../../sample/laws'
import { answer } from '../../server/answer'
import { searchActs } from '../unlawfulAct'
import { investigations } from './investigations'
import { actOf } from './party'

answer(gpBasicApi.queryLawEhaviorClassifyById, ({ params, user }) => {
  const used = new Set(searchActs('', params.lawTypeCode).map((act) => act.classifyId))
  // A fine on the spot names itself too, and keeps its act elsewhere.
  const held = investigations.get(params.id)
  return {
    lawEhaviorClassifyVOList: Object.entries(actClasses)
      .filter(([id]) => used.has(id))
      .map(([lawEhaviorClassifyId, classifyName]) => ({ lawEhaviorClassifyId, classifyName })),
    gpBasicEhaviorList: held?.unitId === user.unitId ? held.ehaviorList : [],
  }
})
answer(gpBasicApi.queryLawEhaviorById, ({ params }) =>
  searchActs(params.searchKey, params.lawTypeCode, params.classifyId).flatMap((act) => {
    const { classifyId, classifyName, ...named } = actOf(act.id)!
    // Who asks for a class knows it.
    return params.classifyId ? named : { ...named, classifyId, classifyName }
  }),
)
