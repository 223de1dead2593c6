import { expect, it } from 'vitest'
import { forumApi } from '@/api/forum'
import { REQUEST_NUMBER } from '@/api/operation'
import { createServer } from '../server/server'
import { callsTo } from '../server/testing'

it('a like that is given again after a lost reply counts, though the officer had taken it back', async () => {
  const { call, tokenFor } = callsTo(await createServer())
  const token = await tokenFor('13800000001')
  const answer = { answerId: '2' }
  const like = () => call(forumApi.sureThumb, answer, token, { [REQUEST_NUMBER]: '1' })
  const isLiked = async () =>
    (await call(forumApi.answerDetailPage, answer, token)).data.currentUserIsSupport as boolean
  await like()
  expect(await isLiked()).toBe(true)
  await call(forumApi.cancelThumb, answer, token, { [REQUEST_NUMBER]: '3' })
  expect(await isLiked()).toBe(false)
  await like()
  expect(await isLiked()).toBe(true)
})

it('a question that is asked again after a lost reply is stored, though the officer had deleted the first one', async () => {
  const { call, tokenFor } = callsTo(await createServer())
  const token = await tokenFor('13800000001')
  const question = { questionTitle: '如何识别假种子', questionContent: '', questionImg: '' }
  const askQuestion = () => call(forumApi.takeQuestion, question, token, { [REQUEST_NUMBER]: '2' })
  const ownQuestions = async () =>
    (await call(forumApi.myQuestionList, { current: 1, size: 10, searchKey: '假种子' }, token)).data.records
  await askQuestion()
  const [{ questionId }] = await ownQuestions()
  await call(forumApi.delQuestion, { questionId }, token)
  expect(await ownQuestions()).toEqual([])
  await askQuestion()
  expect(await ownQuestions()).toHaveLength(1)
})
