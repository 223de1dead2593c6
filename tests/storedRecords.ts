import { proofInquiryApi, type InquiryQuestion } from '@/api/case/inquiry'
import type { PenaltyChange } from '@/api/case/simple'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { CLOSING_INDEX, newFramingQuestions } from '@/rules/inquiryFrame'
import { PAID_ON_THE_SPOT } from '@/rules/penaltyClauses'
import type { App } from './app'

/** Stores a fine in the first case of the simple procedure, for the illegal act that is chosen there. */
export async function storeFine(
  app: App,
  loginName: string,
  fine: Pick<PenaltyChange, 'fineAmount' | 'violateClause'> & Partial<PenaltyChange>,
) {
  const { data: simpleCase } = await app.call(summaryProcedureApi.newDetail, loginName, { id: '1' })
  await app.call(summaryProcedureApi.saveStepThird, loginName, {
    ...simpleCase,
    lawEhaviorDesc: simpleCase.lawEhaviorName,
    lawList: [],
    paymentType: PAID_ON_THE_SPOT,
    ...fine,
  })
}

/**
 * Stores an inquiry in the first investigation, and returns its id. The `added` questions stand where an officer's own
 * ones do: before the closing question.
 */
export async function storeInquiry(
  app: App,
  loginName: string,
  litigantName: string,
  added: Pick<InquiryQuestion, 'question' | 'answer'>[] = [],
) {
  const { id } = (await app.call(proofInquiryApi.save, loginName, { gpId: '1', litigantName })).data
  const questions = newFramingQuestions('青穗市农业农村局', '').toSpliced(CLOSING_INDEX, 0, ...added)
  const sent = questions.map((one) => ({ ...one, gpProofInquiryId: id }))
  await app.call(proofInquiryApi.saveQuestions, loginName, sent)
  return id
}
