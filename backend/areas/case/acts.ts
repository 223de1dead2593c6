import { gpBasicApi } from '@/api/case/investigation'
import { actClasses } from '../../sample/laws'
import { answer } from '../../server/answer'
import { searchActs } from '../unlawfulAct'
import { heldCase } from './heldCase'
import { investigations } from './investigations'
import { actOf } from './party'

answer(gpBasicApi.queryLawEhaviorClassifyById, ({ params, user }) => {
  const used = new Set(searchActs('', params.lawTypeCode).map((act) => act.classifyId))
  const held = params.id ? heldCase({ gpId: params.id }, user) : undefined
  return {
    lawEhaviorClassifyVOList: Object.entries(actClasses)
      .filter(([id]) => used.has(id))
      .map(([lawEhaviorClassifyId, classifyName]) => ({ lawEhaviorClassifyId, classifyName })),
    gpBasicEhaviorList: held ? investigations.get(held.gpId)!.ehaviorList : [],
  }
})
answer(gpBasicApi.queryLawEhaviorById, ({ params }) =>
  searchActs(params.searchKey, params.lawTypeCode, params.classifyId).flatMap((act) => actOf(act.id) ?? []),
)
