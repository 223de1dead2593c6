import { customerServiceApi, type ChatEntry } from '@/api/customerService'
import { answer, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { helpArticles } from './helpFeedback'

const chats = collection<ChatEntry & { id: string; userId: string }>('customerChats', () => [])

/** As in the app. */
const LONGEST = 2000

/** The article that shares the most pairs of letters with the question. */
function bestAnswer(question: string) {
  const pairs = (text: string) => {
    const letters = [...text]
    return new Set(letters.slice(1).map((letter, i) => letters[i] + letter))
  }
  const asked = pairs(question)
  let best = { score: 1, text: '抱歉，暂时没有找到相关答案。您可以换个说法，或拨打客服热线联系人工客服。' }
  for (const one of helpArticles.values()) {
    const score = [...pairs(one.question)].filter((pair) => asked.has(pair)).length
    if (score > best.score) best = { score, text: one.text }
  }
  return best.text
}

answer(customerServiceApi.historyList, ({ params, user }) =>
  page(chats.filter((one) => one.userId === user.id).reverse(), params),
)
answer(customerServiceApi.defaultInfo, ({ user }) => ({
  defMessage: `${user.name}，您好，智能君很高兴为您服务~您可以在下方详细描述您的问题，智能君将全力协助您解决~`,
}))
answer(customerServiceApi.recommentQuestion, () =>
  [...helpArticles.values()].map(({ question }) => ({ question })),
)
answer(customerServiceApi.sendQuestion, ({ params, user }) => {
  const question = params.content.trim()
  if (!question) refuse('请输入您想咨询的问题')
  if (question.length > LONGEST) refuse('内容过长')
  const content = bestAnswer(question)
  chats.save({ userId: user.id, role: 'user', content: question })
  chats.save({ userId: user.id, role: 'sys_ai', content })
  return { content }
})
