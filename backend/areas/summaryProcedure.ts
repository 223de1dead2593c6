import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, page, refuse } from '../server/answer'
import { simpleCases } from './case/simpleCases'

/** The seal's password is the unit's own, kept by its administrator. */
answer(summaryProcedureApi.newSaveCompanySign, ({ params }) => {
  if (params.password !== (process.env.SEAL_PASSWORD ?? 'Yinzhang@2026')) refuse('密码错误', 'A0210')
})

answer(summaryProcedureApi.list, ({ params, user }) => {
  const { checklistId } = params
  const own = simpleCases
    .where('unitId', user.unitId)
    .filter((one) => !checklistId || one.checklistId === checklistId)
  const answered = page(own, params)
  return { ...answered, records: answered.records.map(({ id }) => ({ id })) }
})
