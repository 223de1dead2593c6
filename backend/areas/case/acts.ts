import { gpBasicApi } from '@/api/case/investigation'
import { actClasses } from '../../sample/laws'
import { answer } from '../../server/answer'
import { searchActs } from '../unlawfulAct'
import { investigations } from './investigations'
import { caseActOf } from './party'

answer(gpBasicApi.queryLawEhaviorClassifyById, ({ params, user }) => {
  const usedClasses = new Set(searchActs('', params.lawTypeCode).map((act) => act.classifyId))
  // For a fine on the spot, `id` is that of the fine. If an investigation has the same id, that does no harm:
  // for fines the app ignores `gpBasicEhaviorList`.
  const investigation = investigations.get(params.id)
  return {
    lawEhaviorClassifyVOList: Object.entries(actClasses)
      .filter(([id]) => usedClasses.has(id))
      .map(([lawEhaviorClassifyId, classifyName]) => ({ lawEhaviorClassifyId, classifyName })),
    gpBasicEhaviorList: investigation?.unitId === user.unitId ? investigation.ehaviorList : [],
  }
})
answer(gpBasicApi.queryLawEhaviorById, ({ params }) =>
  searchActs(params.searchKey, params.lawTypeCode, params.classifyId).map((act) => {
    const { classifyId, classifyName, ...actWithoutClass } = caseActOf(act.id)!
    return params.classifyId ? actWithoutClass : { ...actWithoutClass, classifyId, classifyName }
  }),
)
