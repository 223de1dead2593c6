import { proofInquiryApi, type InquiryQuestion, type InquiryRecord } from '@/api/case/inquiry'
import type { TemplateQuestion } from '@/api/case/template'
import { CLOSING_INDEX, framingIndex } from '@/rules/inquiryFrame'
import { inquiryPaper } from '../../documents/papers/inquiry'
import { inquirySamples } from '../../sample/casePapers'
import { SENSITIVE_TEXT, answer, refuse } from '../../server/answer'
import { requireOwn } from '../../server/rights'
import type { Account } from '../accounts'
import { caseDocuments, type CaseDocuments } from './caseDocuments'
import { documentLines } from './documentLines'
import { withCheckedOfficers } from './party'
import { createTemplate, templateRow, mayUse, FORBIDDEN_WORDS, templates } from './templates'

type Question = Partial<InquiryQuestion>

const questions = documentLines<InquiryRecord, 'questionDTOList', Question>(
  'inquiry',
  () => inquiries,
  'questionDTOList',
  { idField: 'id', ownerField: 'gpProofInquiryId' },
  inquirySamples,
)

/** The three framing questions at the beginning have the numbers 1 to 3. */
const LAST_OPENING_NUMBER = 3
/** Higher than the number of any other question. */
const CLOSING_NUMBER = 10_000

/**
 * Numbers and sorts the questions: three framing questions at the beginning, one at the end, and the others between
 * them, the new ones last.
 */
function numberAndSort(list: Question[]) {
  const storedNumbers = list.filter((one) => one.id).map((one) => one.orderNo ?? 0)
  let lastNumber = Math.max(LAST_OPENING_NUMBER, ...storedNumbers.filter((number) => number < CLOSING_NUMBER))
  const numbered = list.map((one) => {
    const index = framingIndex(one.question ?? '')
    if (index === CLOSING_INDEX) return { ...one, orderNo: CLOSING_NUMBER }
    if (index !== undefined) return { ...one, orderNo: index + 1 }
    // A question that is sent within its whole inquiry may have no id yet. A number that it brings doesn't count.
    const storedNumber = one.id ? one.orderNo : undefined
    if (storedNumber) return { ...one, orderNo: storedNumber }
    lastNumber++
    return { ...one, orderNo: lastNumber }
  })
  return numbered.sort((a, b) => a.orderNo - b.orderNo)
}

const inquiries: CaseDocuments<InquiryRecord> = caseDocuments('inquiry', proofInquiryApi, {
  sample: inquirySamples,
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: inquiryPaper,
  accept: ({ questionDTOList, ...sent }, { user }) => ({
    ...withCheckedOfficers(sent, user, '至少选择两个询问人'),
    ...(questionDTOList && { questionDTOList: numberAndSort(questionDTOList) }),
  }),
  afterSave: ({ id, unitId, questionDTOList }) =>
    questionDTOList && { questionDTOList: questions.withIds(questionDTOList, id, unitId) },
  onDelete: questions.forgetIds,
})

const usableTemplates = (user: Account) =>
  templates.filter((one) => one.officialDoc === 'inquiry' && mayUse(one, user))

/** Adds the answers that a template has prepared, if the question was imported from one. */
function withPreparedAnswers(question: Question, user: Account) {
  const templateQuestions = usableTemplates(user).flatMap((one) => one.questionVOList ?? [])
  const source = question.questionId && templateQuestions.find((one) => one.id === question.questionId)
  return source ? { ...question, answerList: source.answerList } : question
}

/**
 * Prepares a sent question for its record. A new question loses the `orderNo` that it had in its template:
 * `numberAndSort` keeps the number of every question that has an id, and a new one has its id by then.
 */
function questionToSave(sent: Question, storedQuestions: Question[]): Question {
  if (sent.id) return sent
  const { orderNo: _, ...added } = sent
  const index = framingIndex(sent.question ?? '')
  if (index === undefined) return added
  // Two phones that begin the same record both send the framing questions. The later ones change the stored ones.
  const stored = storedQuestions.find((one) => framingIndex(one.question ?? '') === index)
  return stored ? { ...added, id: stored.id, answer: sent.answer || stored.answer } : added
}

/** All questions belong to the same record. */
function saveQuestions(sent: Question[], user: Account) {
  const inquiryId = sent[0]?.gpProofInquiryId ?? ''
  const storedQuestions = questions.list(inquiryId, user)
  const toSave = sent.map((one) => questionToSave(withPreparedAnswers(one, user), storedQuestions))
  return questions.saveAll(inquiryId, toSave, user) as InquiryQuestion[]
}
answer(proofInquiryApi.saveQuestions, ({ params, user }) => saveQuestions(params, user))
answer(proofInquiryApi.saveQuestion, ({ params, user }) => saveQuestions([params], user)[0])

answer(proofInquiryApi.deleteQuestions, ({ params, user }) => {
  for (const id of params.ids.split(',')) questions.remove(id, user)
})

const MOST_SUGGESTIONS = 20

/**
 * Suggests texts that hold what the officer has typed: from the templates that he may use, and from the inquiries of
 * his unit. `textsOf` reads the questions or the answers.
 */
function suggestedTexts(
  searchKey: string,
  user: Account,
  textsOf: (question: Question & TemplateQuestion) => (string | undefined)[],
) {
  const typed = searchKey.trim()
  if (!typed) return []
  const templateQuestions = usableTemplates(user).flatMap((one) => one.questionVOList ?? [])
  const askedQuestions = inquiries.records
    .filter((one) => one.unitId === user.unitId)
    .flatMap((one) => (one.questionDTOList ?? []) as TemplateQuestion[])
    .filter((one) => framingIndex(one.question) === undefined)
  const matches = new Set<string>()
  for (const text of [...templateQuestions, ...askedQuestions].flatMap(textsOf))
    if (text?.includes(typed) && text !== typed) matches.add(text)
  return [...matches].slice(0, MOST_SUGGESTIONS)
}
answer(proofInquiryApi.linkQuestion, ({ params, user }) =>
  suggestedTexts(params.searchKey, user, (one) => [one.question]).map((question) => ({ question })),
)
answer(proofInquiryApi.linkAnswer, ({ params, user }) => {
  const texts = suggestedTexts(params.searchKey, user, (one) => [...(one.answerList ?? []), one.answer])
  return texts.map((text) => ({ answer: text }))
})

answer(proofInquiryApi.myCreateList, ({ user }) =>
  templates.filter((one) => one.officialDoc === 'inquiry' && one.createById === user.id).map(templateRow),
)

/**
 * The questions of a template, each with an id that no other template uses: an inquiry names an imported question by
 * this id alone (`questionId`), without its template.
 */
const withTemplateIds = (templateId: string, list: TemplateQuestion[]) =>
  list.map(({ question, answerList = [] }, i) => ({
    id: `${templateId}-${i + 1}`,
    question,
    orderNo: i + 1,
    answerList: answerList.filter(Boolean),
  }))

answer(proofInquiryApi.createTemplate, ({ params, user }) => {
  const { id } = createTemplate({ ...params, officialDoc: 'inquiry' }, user)
  templates.save({ id, questionVOList: withTemplateIds(id, params.questionVOList) })
})

answer(proofInquiryApi.addQuestionsToTemplate, ({ params, user }) => {
  const [{ gpTemplateId }] = params
  if (FORBIDDEN_WORDS.test(JSON.stringify(params))) refuse('模板中存在敏感词汇', SENSITIVE_TEXT)
  const template = requireOwn(templates.get(gpTemplateId) ?? refuse('模板不存在'), user, 'createById')
  const list = [...(template.questionVOList ?? []), ...params]
  templates.save({ id: template.id, questionVOList: withTemplateIds(template.id, list) })
})
