import { helpFeedbackApi, type FeedbackQuestion, type HelpEntry } from '@/api/helpFeedback'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { limitTries } from '../server/tries'
import { helpTree } from '../sample/help'

/** The articles by their id. */
export const helpArticles = new Map<string, { question: string; text: string }>()

const topics = helpTree.map(([name, helpDesc, icon, groups], t) => {
  const id = String(t + 1)
  const found = groups.map(([parentName, questions], g): HelpEntry => {
    const children = questions.map(([question, text], q) => {
      const questionId = `${id}${g + 1}${q + 1}`
      helpArticles.set(questionId, { question, text })
      return { id: questionId, parentName: question }
    })
    return { id: `${id}${g + 1}`, parentName, icon, children }
  })
  return { topic: { id, name, helpDesc, icon, iconColor: '' }, groups: found }
})

answer(helpFeedbackApi.getFirstLevelData, () => topics.map((one) => one.topic))
answer(
  helpFeedbackApi.getByParentId,
  ({ params }) => topics.find((one) => one.topic.id === params.parentId)?.groups ?? [],
)
answer(helpFeedbackApi.getDetail, ({ params }) => {
  const found = helpArticles.get(params.id) ?? refuse('文章不存在')
  return { content: `<p>${found.text}</p>` }
})

const feedback = collection<FeedbackQuestion & { id: string; userId?: string; time: number }>(
  'feedback',
  () => [],
)
/** As in the app's form, with room for how to reach the writer. */
const LONGEST = 400
/** Nobody needs a login to write. */
const written = limitTries('feedback', 50, 24 * 60 * 60_000)

answer(helpFeedbackApi.submitFeedback, ({ params, user }) => {
  const { questionType, questionDesc, contactMode } = params
  if (!questionDesc?.trim()) refuse('请输入问题描述')
  if (questionDesc.length + (contactMode ?? '').length > LONGEST) refuse('内容过长')
  written.count(user?.id ?? '')
  feedback.save({ questionType, questionDesc, contactMode, userId: user?.id, time: Date.now() })
})
