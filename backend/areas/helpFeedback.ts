import { helpFeedbackApi, type FeedbackQuestion, type HelpEntry } from '@/api/helpFeedback'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { limitTries } from '../server/tries'
import { helpTree } from '../sample/help'

/** The help articles by their ids; the loop below fills them in. */
export const helpArticles = new Map<string, { question: string; text: string }>()

const topics = helpTree.map(([name, helpDesc, icon, groups], topicIndex) => {
  const topicId = String(topicIndex + 1)
  const entries = groups.map(([title, questions], groupIndex): HelpEntry => {
    const groupId = `${topicId}${groupIndex + 1}`
    const children = questions.map(([question, text], questionIndex) => {
      const questionId = `${groupId}${questionIndex + 1}`
      helpArticles.set(questionId, { question, text })
      // In spite of its name, `parentName` is the title of the entry itself.
      return { id: questionId, parentName: question }
    })
    return { id: groupId, parentName: title, icon, children }
  })
  return { topic: { id: topicId, name, helpDesc, icon, iconColor: '' }, groups: entries }
})

answer(helpFeedbackApi.getFirstLevelData, () => topics.map((one) => one.topic))
answer(
  helpFeedbackApi.getByParentId,
  ({ params }) => topics.find((one) => one.topic.id === params.parentId)?.groups ?? [],
)
answer(helpFeedbackApi.getDetail, ({ params }) => {
  const article = helpArticles.get(params.id) ?? refuse('文章不存在')
  return { content: `<p>${article.text}</p>` }
})

const feedback = collection<FeedbackQuestion & { id: string; userId?: string; time: number }>(
  'feedback',
  () => [],
)
/** Counts the text together with how to reach the writer. The app's form allows less. */
const LONGEST = 400
/** Feedback is taken without a login too, so all who have none share one limit. */
const feedbackLimit = limitTries('feedback', 50, 24 * 60 * 60_000)

answer(helpFeedbackApi.submitFeedback, ({ params, user }) => {
  const { questionType, questionDesc, contactMode } = params
  if (!questionDesc?.trim()) refuse('请输入问题描述')
  if (questionDesc.length + (contactMode ?? '').length > LONGEST) refuse('内容过长')
  feedbackLimit.countOrRefuse(user?.id ?? '')
  feedback.save({ questionType, questionDesc, contactMode, userId: user?.id, time: Date.now() })
})
