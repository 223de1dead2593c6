/*
 * Serves the help articles, takes feedback and answers questions in the customer chat. The help
 * tree is walked once at load, which yields the topics with their groups and also fills the map of
 * articles. The chat draws its replies from that same map, so it can only answer with the text of
 * a help article or a fixed apology.
 */
import { customerServiceApi, type ChatEntry } from '@/api/customerService'
import { helpFeedbackApi, type FeedbackQuestion, type HelpEntry } from '@/api/helpFeedback'
import { answer, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { helpTree } from '../sample/help'

/**
 * Must stand before `topics`, whose mapping fills it as a side effect.
 */
const answers = new Map<string, { question: string; text: string }>()

const topics = helpTree.map(([name, helpDesc, icon, groups], t) => {
  const id = String(t + 1)
  const found = groups.map(([parentName, questions], g): HelpEntry => {
    const children = questions.map(([question, text], q) => {
      // The third question in the second group of the first topic gets "123". Nothing separates
      // the parts, so the ids are sure to differ only while each count stays below ten.
      const questionId = `${id}${g + 1}${q + 1}`
      answers.set(questionId, { question, text })
      return { id: questionId, parentName: question }
    })
    return { id: `${id}${g + 1}`, parentName, icon, children }
  })
  return { topic: { id, name, helpDesc, icon, iconColor: '' }, groups: found }
})

answer(helpFeedbackApi.getFirstLevelData, () => topics.map((one) => one.topic))
// An unknown topic gives an empty list, while an unknown article is refused.
answer(
  helpFeedbackApi.getByParentId,
  ({ params }) => topics.find((one) => one.topic.id === params.parentId)?.groups ?? [],
)
answer(helpFeedbackApi.getDetail, ({ params }) => {
  const found = answers.get(params.id) ?? refuse('文章不存在')
  return { content: `<p>${found.text}</p>` }
})

const feedback = collection<FeedbackQuestion & { id: string; userId?: string; time: number }>(
  'feedback',
  () => [],
)
answer(helpFeedbackApi.submitFeedback, ({ params, user }) => {
  const { questionType, questionDesc, contactMode } = params
  if (!questionDesc?.trim()) refuse('请输入问题描述')
  // `userId` stays undefined for a writer without a login.
  feedback.save({ questionType, questionDesc, contactMode, userId: user?.id, time: Date.now() })
})

const chats = collection<ChatEntry & { id: string; userId: string }>('customerChats', () => [])

/** The article that shares the most pairs of letters with the question. */
function bestAnswer(question: string) {
  // "ABCD" gives AB, BC and CD. Since `slice(1)` shifts the letters by one, index `i` in the full
  // text is the letter before. A single letter gives no pairs, and repeated pairs count once.
  const pairs = (text: string) => new Set([...text].slice(1).map((letter, i) => [...text][i] + letter))
  const asked = pairs(question)
  // Starting at 1 means that an article needs at least two shared pairs to replace the apology.
  let best = { score: 1, text: '抱歉，暂时没有找到相关答案。您可以换个说法，或拨打客服热线联系人工客服。' }
  for (const one of answers.values()) {
    const score = [...pairs(one.question)].filter((pair) => asked.has(pair)).length
    // With equal scores the earlier article stays.
    if (score > best.score) best = { score, text: one.text }
  }
  return best.text
}

answer(customerServiceApi.historyList, ({ params, user }) =>
  page(
    chats
      .filter((one) => one.userId === user.id)
      .reverse()
      .map(({ id, role, content }) => ({ id, role, content })),
    params,
  ),
)
answer(customerServiceApi.defaultInfo, ({ user }) => ({
  defMessage: `${user.name}，您好，智能君很高兴为您服务~您可以在下方详细描述您的问题，智能君将全力协助您解决~`,
}))
answer(customerServiceApi.recommentQuestion, () =>
  [...answers.values()].map(({ question }) => ({ question })),
)
answer(customerServiceApi.sendQuestion, ({ params, user }) => {
  const question = params.content.trim()
  if (!question) refuse('请输入您想咨询的问题')
  const content = bestAnswer(question)
  // The question is saved before its reply, so that the two are stored in the order of the talk.
  chats.save({ userId: user.id, role: 'user', content: question })
  chats.save({ userId: user.id, role: 'sys_ai', content })
  return { content }
})
