import { del, get, post } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import { templateRefusalTexts, type TemplateHead, type Template, type TemplateQuestion } from './template'
import type { WrittenRecord } from './writtenRecord'

/**
 * A question of an inquiry, with its answer. Every inquiry begins with three fixed questions and ends with a fourth.
 * The officer's own questions stand between them.
 */
export interface InquiryQuestion {
  id: string
  gpProofInquiryId: string
  question: string
  answer: string
  orderNo: number
  /** The question of a template that it was imported from. */
  questionId?: string
  /** Answers that the template offers to this question. */
  answerList?: string[]
}

/** The fields of a saved question that the back end sets. The phone has the others. */
export type SavedQuestion = Pick<InquiryQuestion, 'id' | 'orderNo'>

/** What one person was asked, and what he answered. */
export interface InquiryRecord extends WrittenRecord {
  questionDTOList: Partial<InquiryQuestion>[]
  signDate?: string
}

const INQUIRY = LAW_PATH + '/app/general/proof/gpProofInquiry/'
const TEMPLATE = LAW_PATH + '/app/template/inquiry/gpTemplateInquiryQuestion/'

export const proofInquiryApi = {
  ...documentApi<InquiryRecord>('inquiry'),
  saveQuestion: post<Partial<InquiryQuestion>, SavedQuestion>(INQUIRY + 'saveQuestion'),
  /** The answer has the questions in the order in which they were sent. */
  saveQuestions: post<Partial<InquiryQuestion>[], SavedQuestion[]>(INQUIRY + 'saveQuestions'),
  deleteQuestions: del<{ ids: string }, void>(INQUIRY + 'deleteQuestions'),
  /** Suggests questions from templates and earlier inquiries. */
  linkQuestion: get<{ searchKey: string }, { question: string }[]>(INQUIRY + 'linkQuestion'),
  /** Suggests answers from templates and earlier inquiries. */
  linkAnswer: get<{ searchKey: string }, { answer: string }[]>(INQUIRY + 'linkAnswer'),
  /**
   * The question templates that the officer made himself. The local back end answers all, whichever case `gpId` names.
   */
  myCreateList: get<{ gpId: string }, Template[]>(LAW_PATH + '/app/template/main/gpTemplate/myCreateList'),
  createTemplate: post<TemplateHead & { questionVOList: TemplateQuestion[] }, void>(
    TEMPLATE + 'createTemplate',
    { refusals: templateRefusalTexts },
  ),
  addQuestionsToTemplate: post<(TemplateQuestion & { gpTemplateId: string })[], void>(
    TEMPLATE + 'addQuestionsToTemplate',
  ),
}
