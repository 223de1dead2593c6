import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { requireSameUnit } from '../server/rights'
import type { Account } from './accounts'
import { lawTypes } from './lawType'

/** Acts that the registry lacks, as officers word them for their own cases. */
interface CustomAct {
  id: string
  userId: string
  unitId: string
  lawTypeCode: string
  name: string
  violated: string
  basis: string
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

/** One of the officer's unit: he goes on with colleagues' cases. */
export function customAct(id: string, user: Account) {
  const act = customActs.get(id)
  return act && requireSameUnit(act, user)
}

const PRODUCTS = 2

answer(summaryProcedureApi.saveDefineIllegal, ({ params, user }) => {
  const { lawTypeCode, inspType } = params
  const name = params.lawEhaviorName.trim()
  const clause = (type: number) =>
    params.lawEhaviorRegulationsDataList.find((one) => one.type === type)?.articleContent.trim() ?? ''
  if (!lawTypes.some((type) => type.code === lawTypeCode)) refuse('执法类别有误')
  if (!name || !clause(1) || !clause(2)) refuse('请填写违法行为、违反条款和处罚依据')
  return customActs.save({
    userId: user.id,
    unitId: user.unitId,
    lawTypeCode,
    name,
    violated: clause(1),
    basis: clause(2),
    discretion: params.lawEhaviorDiscretionDTo.discretionContent.trim(),
    withProducts: inspType === PRODUCTS,
  }).id
})
