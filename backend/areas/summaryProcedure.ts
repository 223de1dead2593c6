import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, refuse } from '../server/answer'

/** The seal's password is the unit's own, kept by its administrator. */
answer(summaryProcedureApi.newSaveCompanySign, ({ params }) => {
  if (params.password !== (process.env.SEAL_PASSWORD ?? 'Yinzhang@2026')) refuse('密码错误', 'A0210')
})
