import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { proofInquiryApi, type InquiryQuestion, type SavedQuestion } from '@/api/case/inquiry'
import { templateApi } from '@/api/case/template'
import { REQUEST_NUMBER, SIGNED_SINCE, SUCCESS } from '@/api/operation'
import { newFramingQuestions } from '@/rules/inquiryFrame'
import { drawSignature } from '../../documents/pictures'
import { resetCollections } from '../../server/collection'
import { storeFile } from '../../server/files'
import { createServer } from '../../server/server'
import { callsTo, readPaper, signIn as signInTo } from '../../server/testing'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)

const questionText = '价格多少？ <b>&"100%"#</b>'

/**
 * Begins an inquiry. `officer` and `colleague` call operations for two officers, of whom only the first handles the
 * case. `inRecord` adds the inquiry's id to questions before they are saved, and `questions` reads the stored ones.
 */
async function beginInquiry() {
  const [officer, colleague] = await Promise.all([signInTo(app, 1), signInTo(app, 4)])
  const { id } = (await officer(proofInquiryApi.save, { gpId: '1', litigantName: '罗满仓' })).data
  const inRecord = (list: object[]) => list.map((one) => ({ ...one, gpProofInquiryId: id }))
  const questions = async (): Promise<InquiryQuestion[]> =>
    (await officer(proofInquiryApi.detail, { id })).data.questionDTOList
  return { officer, colleague, id, inRecord, questions }
}

it('an inquiry keeps its framing questions around the others, in whatever order they come', async () => {
  const { officer, id, inRecord, questions } = await beginInquiry()
  const framing = newFramingQuestions('某局', '某案')
  await officer(proofInquiryApi.saveQuestions, inRecord(framing))
  // Another phone begins the same record. That neither doubles the framing questions nor empties their answers.
  await officer(proofInquiryApi.saveQuestions, inRecord(framing.map((one) => ({ ...one, answer: '' }))))
  await officer(proofInquiryApi.saveQuestion, {
    gpProofInquiryId: id,
    question: questionText,
    answer: '5元\n一斤',
  })
  // Questions from a template come with the numbers that they had there. The inquiry gives them numbers of its own.
  const addedQuestions = Array.from({ length: 40 }, (_, i) => ({ question: `问题${i + 1}`, orderNo: i + 1 }))
  const { data: added } = await officer(proofInquiryApi.saveQuestions, inRecord(addedQuestions))
  // The ids come back in the order in which the questions were sent.
  const textsById = new Map((await questions()).map((one) => [one.id, one.question]))
  expect(added.map((one: SavedQuestion) => textsById.get(one.id))).toEqual(
    addedQuestions.map((one) => one.question),
  )

  // An officer sorts the questions between the framing ones, of which three come first.
  const reversed = (await questions()).slice(3, -1).reverse()
  await officer(
    proofInquiryApi.saveQuestions,
    reversed.map((one, i) => ({ ...one, orderNo: i + 4 })),
  )
  const { data: lastQuestion } = await officer(proofInquiryApi.saveQuestion, {
    gpProofInquiryId: id,
    question: '最后',
  })
  const all = await questions()
  expect(all.map((one) => one.question)).toEqual([
    ...framing.slice(0, 3).map((one) => one.question),
    ...addedQuestions.map((one) => one.question).reverse(),
    questionText,
    '最后',
    framing[3].question,
  ])
  expect(all[0].answer).toBe(framing[0].answer)

  await officer(proofInquiryApi.deleteQuestions, { ids: [lastQuestion.id, added[0].id].join() })
  expect(await questions()).toHaveLength(all.length - 2)
})

it('a question that is sent again after a lost reply is added once, though the officer has written on', async () => {
  const { id, inRecord, questions } = await beginInquiry()
  const { call, tokenFor } = callsTo(app)
  const token = await tokenFor('13800000001')
  const send = (question: object, number: string) =>
    call(proofInquiryApi.saveQuestion, { ...question, gpProofInquiryId: id }, token, {
      [REQUEST_NUMBER]: number,
    })
  const [opening] = newFramingQuestions('某局', '某案')
  await call(proofInquiryApi.saveQuestions, inRecord([opening]), token)
  const { data: added } = await send({ question: questionText }, '1')
  await send({ ...opening, answer: '看清了。' }, '2')
  expect((await send({ question: questionText }, '1')).data.id).toBe(added.id)
  expect(await questions()).toMatchObject([{ answer: '看清了。' }, { question: questionText }])
  // If the phone never got the first answer, it sends the same words with the same number even after a deletion. They
  // are a new question then.
  await call(proofInquiryApi.deleteQuestions, { ids: added.id }, token, { [REQUEST_NUMBER]: '3' })
  await send({ question: questionText }, '1')
  expect(await questions()).toHaveLength(2)
})

it("an inquiry's paper prints its questions, and one more removes the signature if the officer agrees", async () => {
  const { officer, colleague, id, inRecord } = await beginInquiry()
  await officer(proofInquiryApi.saveQuestions, inRecord(newFramingQuestions('某局', '某案')))
  await officer(proofInquiryApi.saveQuestion, {
    gpProofInquiryId: id,
    question: questionText,
    answer: '5元\n一斤',
  })
  const litigantSign = storeFile(drawSignature('罗满仓'), '签名.png', 'evidenceSign')
  await officer(proofInquiryApi.save, { id, litigantSign, verify: 'yes', signDate: '2026-12-23' })
  const forScreen = { id, format: '3' }
  const { viewPath } = (await officer(proofInquiryApi.download, forScreen)).data
  const paper = await readPaper(viewPath)
  for (const text of ['我们是某局执法人员', questionText, '5元', '一斤', '请核对。如果', '罗满仓'])
    expect(paper.text).toContain(text)
  // The only picture is the signature.
  expect(paper.pictures).toBe(1)

  const anotherQuestion = { gpProofInquiryId: id, question: '还有吗？' }
  expect(await colleague(proofInquiryApi.saveQuestion, anotherQuestion)).toEqual({ status: 403 })
  // Another phone opened the record before it was signed. So its officer wasn't asked, and agreed to lose no signature.
  const noSignature: string[] = []
  const refused = { code: SIGNED_SINCE }
  expect(await officer(proofInquiryApi.saveQuestion, anotherQuestion, noSignature)).toMatchObject(refused)
  const { data } = await officer(proofInquiryApi.detail, { id })
  expect(data).toMatchObject({ litigantSign, questionDTOList: { length: 5 } })
  // Three framing questions come before the one that the officer asked.
  const askedQuestion = data.questionDTOList[3]
  const deletion = { ids: askedQuestion.id }
  expect(await officer(proofInquiryApi.deleteQuestions, deletion, noSignature)).toMatchObject(refused)

  const replyAfterAsking = await officer(proofInquiryApi.saveQuestion, anotherQuestion, [litigantSign])
  expect(replyAfterAsking.code).toBe(SUCCESS)
  expect((await officer(proofInquiryApi.detail, { id })).data.litigantSign).toBeNull()
})

it('a question from a template comes back with the answers that were prepared for it', async () => {
  const { officer, colleague, inRecord, questions } = await beginInquiry()
  const template = {
    officialDoc: 'inquiry',
    templateName: '进货',
    limitCtrl: 'myself',
    questionVOList: [{ question: questionText, answerList: ['5元', ''] }],
    lawTypeCode: '',
    lawEhaviorId: '',
    companyId: '',
    createByName: '',
    createById: '',
  }
  await officer(proofInquiryApi.createTemplate, template)
  expect(await officer(proofInquiryApi.createTemplate, template)).toMatchObject({
    code: 'A0507',
    msg: '模板名称重复',
  })
  const [{ id: gpTemplateId }] = (await officer(proofInquiryApi.myCreateList, { gpId: '1' })).data

  // Only the officer who made a template can add questions to it.
  const more = [{ gpTemplateId, question: '第二问', answerList: [] }]
  expect(await colleague(proofInquiryApi.addQuestionsToTemplate, more)).toEqual({ status: 403 })
  await officer(proofInquiryApi.addQuestionsToTemplate, more)
  const { data } = await officer(templateApi.queryById, { id: gpTemplateId })
  expect(data.questionVOList).toHaveLength(2)

  const [{ id: questionId, question }] = data.questionVOList
  await officer(proofInquiryApi.saveQuestions, inRecord([{ questionId, question, answer: '' }]))
  expect(await questions()).toMatchObject([{ question: questionText, answerList: ['5元'] }])
  // The question is also suggested to whoever types a part of it.
  expect((await officer(proofInquiryApi.linkQuestion, { searchKey: '价格' })).data).toContainEqual({
    question: questionText,
  })
})
