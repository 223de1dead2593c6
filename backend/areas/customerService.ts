import { customerServiceApi, type ChatEntry } from '@/api/customerService'
import { answer, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { helpArticles } from './helpFeedback'

const chats = collection<ChatEntry & { id: string; userId: string }>('customerChats', () => [])

/** The app's own field takes as many characters. */
const MOST_CHARACTERS = 2000

/** All pairs of neighbouring characters in a text. */
function pairsIn(text: string) {
  const characters = [...text]
  return new Set(characters.slice(1).map((character, indexBefore) => characters[indexBefore] + character))
}

/**
 * The text of the help article whose question has the most pairs of characters in common with this one. If no article
 * has at least two pairs in common with it, an apology.
 */
function bestAnswer(question: string) {
  const askedPairs = pairsIn(question)
  let best = { score: 1, text: '抱歉，暂时没有找到相关答案。您可以换个说法，或拨打客服热线联系人工客服。' }
  for (const article of helpArticles.values()) {
    const score = [...pairsIn(article.question)].filter((pair) => askedPairs.has(pair)).length
    if (score > best.score) best = { score, text: article.text }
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
  if (question.length > MOST_CHARACTERS) refuse('内容过长')
  const content = bestAnswer(question)
  chats.save({ userId: user.id, role: 'user', content: question })
  chats.save({ userId: user.id, role: 'sys_ai', content })
  return { content }
})
