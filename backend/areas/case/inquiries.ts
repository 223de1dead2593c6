import { proofInquiryApi, type InquiryQuestion, type InquiryRecord } from '@/api/case/inquiry'
import type { TemplateQuestion } from '@/api/case/template'
import { CLOSING_INDEX, framingIndex } from '@/rules/inquiryFrame'
import { inquiryPaper } from '../../documents/papers/inquiry'
import { inquirySamples } from '../../sample/casePapers'
import { answer } from '../../server/answer'
import { requireOwn } from '../../server/rights'
import type { Account } from '../accounts'
import { caseDocuments, type CaseDocuments } from './caseDocuments'
import { documentLines } from './documentLines'
import { withCheckedOfficers } from './party'
import { createTemplate, templateRow, mayUse, templates } from './templates'

type Question = Partial<InquiryQuestion>

const questions = documentLines<InquiryRecord, 'questionDTOList', Question>(
  'inquiry',
  () => inquiries,
  'questionDTOList',
  ['id', 'gpProofInquiryId'],
  inquirySamples,
)

/** After whatever an officer may think of. */
const LAST = 10_000

/** The framing questions have their places; the others stand between them, new ones at the end. */
function inOrder(list: Question[]) {
  const numbers = list.filter((one) => one.id).map((one) => one.orderNo ?? 0)
  let next = Math.max(3, ...numbers.filter((number) => number < LAST))
  return list
    .map((one) => {
      const place = framingIndex(one.question ?? '')
      if (place !== undefined) return { ...one, orderNo: place === CLOSING_INDEX ? LAST : place + 1 }
      return { ...one, orderNo: one.id && one.orderNo ? one.orderNo : ++next }
    })
    .sort((a, b) => a.orderNo - b.orderNo)
}

const inquiries: CaseDocuments<InquiryRecord> = caseDocuments('inquiry', proofInquiryApi, {
  sample: inquirySamples,
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: inquiryPaper,
  accept: ({ questionDTOList, ...sent }, { user }) => ({
    ...withCheckedOfficers(sent, user, '至少选择两个询问人'),
    ...(questionDTOList && { questionDTOList: inOrder(questionDTOList) }),
  }),
  afterSave: ({ id, unitId, questionDTOList }) =>
    questionDTOList && { questionDTOList: questions.withIds(questionDTOList, id, unitId) },
  onDelete: questions.removeAll,
})

const usable = (user: Account) =>
  templates.filter((one) => one.officialDoc === 'inquiry' && mayUse(one, user))

/** An imported question brings the answers that were prepared for it. */
function prepared(question: Question, user: Account) {
  const all = usable(user).flatMap((one) => one.questionVOList ?? [])
  const source = question.questionId && all.find((one) => one.id === question.questionId)
  return source ? { ...question, answerList: source.answerList } : question
}

/**
 * A new question comes last, whatever number it had in its template. Two phones may begin the same record, but
 * the framing questions stand in it once.
 */
function placed(sent: Question, known: Question[]): Question {
  if (sent.id) return sent
  const { orderNo: _, ...fresh } = sent
  const place = framingIndex(sent.question ?? '')
  const twin = place !== undefined && known.find((one) => framingIndex(one.question ?? '') === place)
  return twin ? { ...fresh, id: twin.id, answer: sent.answer || twin.answer } : fresh
}

function saveQuestions(sent: Question[], user: Account) {
  const id = sent[0]?.gpProofInquiryId ?? ''
  const known = questions.list(id, user)
  const complete = sent.map((one) => placed(prepared(one, user), known))
  return questions.saveAll(id, complete, user) as InquiryQuestion[]
}
answer(proofInquiryApi.saveQuestions, ({ params, user }) => saveQuestions(params, user))
answer(proofInquiryApi.saveQuestion, ({ params, user }) => saveQuestions([params], user)[0])

answer(proofInquiryApi.deleteQuestions, ({ params, user }) => {
  for (const id of params.ids.split(',')) questions.remove(id, user)
})

const FOUND = 20

/** What the unit's officers and their templates have said before. */
function said(
  user: Account,
  key: string,
  of: (question: Question & TemplateQuestion) => (string | undefined)[],
) {
  const wanted = key.trim()
  if (!wanted) return []
  const all = [
    ...usable(user).flatMap((one) => one.questionVOList ?? []),
    ...inquiries.records
      .filter((one) => one.unitId === user.unitId)
      .flatMap((one) => (one.questionDTOList ?? []) as TemplateQuestion[])
      .filter((one) => framingIndex(one.question) === undefined),
  ]
  const found = all.flatMap(of).filter((text) => text?.includes(wanted) && text !== wanted) as string[]
  return [...new Set(found)].slice(0, FOUND)
}
answer(proofInquiryApi.linkQuestion, ({ params, user }) =>
  said(user, params.searchKey, (one) => [one.question]).map((question) => ({ question })),
)
answer(proofInquiryApi.linkAnswer, ({ params, user }) =>
  said(user, params.searchKey, (one) => [...(one.answerList ?? []), one.answer]).map((text) => ({
    answer: text,
  })),
)

answer(proofInquiryApi.myCreateList, ({ user }) =>
  templates.filter((one) => one.officialDoc === 'inquiry' && one.createById === user.id).map(templateRow),
)

/** Their ids are unique over all templates, so that an import finds its question. */
const withIds = (templateId: string, list: TemplateQuestion[]) =>
  list.map(({ question, answerList = [] }, i) => ({
    id: `${templateId}-${i + 1}`,
    question,
    orderNo: i + 1,
    answerList: answerList.filter(Boolean),
  }))

answer(proofInquiryApi.createTemplate, ({ params, user }) => {
  const { id } = createTemplate({ ...params, officialDoc: 'inquiry' }, user)
  templates.save({ id, questionVOList: withIds(id, params.questionVOList) })
})

answer(proofInquiryApi.addQuestionsToTemplate, ({ params, user }) => {
  const [{ gpTemplateId }] = params
  const known = requireOwn(templates.get(gpTemplateId), user, '模板不存在', 'createById')
  templates.save({
    id: known.id,
    questionVOList: withIds(known.id, [...(known.questionVOList ?? []), ...params]),
  })
})
