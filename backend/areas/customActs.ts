import { summaryProcedureApi } from '@/api/summaryProcedure'
import { BASIS, VIOLATED } from '@/rules/penaltyClauses'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { requireSameUnit } from '../server/rights'
import type { Account } from './accounts'
import { lawTypes } from './lawType'

/** An unlawful act that the registry lacks, as an officer worded it for his cases. */
interface CustomAct {
  id: string
  userId: string
  unitId: string
  lawTypeCode: string
  name: string
  /** The clauses that the act violates. */
  violated: string
  /** The clauses on which its penalty is based. */
  basis: string
  /** How the size of the penalty is chosen. */
  discretion: string
  withProducts: boolean
}

export const customActs = collection<CustomAct>('customActs', () => [
  {
    id: '901',
    userId: '1',
    unitId: '101',
    lawTypeCode: '2',
    name: '农药与食品同柜存放',
    violated: '《禾川省农药管理条例》第四条',
    basis: '《禾川省农药管理条例》第二十条',
    discretion: '',
    withProducts: false,
  },
])

/** An act that anybody in the officer's unit worded, because officers go on with their colleagues' cases. */
export function customAct(id: string, user: Account) {
  const act = customActs.get(id)
  return act && requireSameUnit(act, user)
}

/** The `inspType` of an act that involves products. */
const WITH_PRODUCTS = 2

answer(summaryProcedureApi.saveDefineIllegal, ({ params, user }) => {
  const { lawTypeCode, inspType } = params
  const name = params.lawEhaviorName.trim()
  const clause = (type: number) =>
    params.lawEhaviorRegulationsDataList.find((one) => one.type === type)?.articleContent.trim() ?? ''
  const violated = clause(VIOLATED)
  const basis = clause(BASIS)
  if (!lawTypes.some((type) => type.code === lawTypeCode)) refuse('执法类别有误')
  if (!name || !violated || !basis) refuse('请填写违法行为、违反条款和处罚依据')
  return customActs.save({
    userId: user.id,
    unitId: user.unitId,
    lawTypeCode,
    name,
    violated,
    basis,
    discretion: params.lawEhaviorDiscretionDTo.discretionContent.trim(),
    withProducts: inspType === WITH_PRODUCTS,
  }).id
})
