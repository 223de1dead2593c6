import { aiChatApi, type AiChatEntry } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { dayText } from '@/rules/penaltySentence'
import { productLine } from '@/rules/products'
import { recordWords } from '@/rules/recordWords'
import { answer } from '../../server/answer'
import { recordsOfCase } from '../case/caseInfo'
import { partyOfRecord } from '../case/party'
import { caseProducts } from '../case/products'
import { siteRecords } from '../case/siteRecords'
import { isOnlyRequest } from './compose'
import { contentOf, FREE_CHAT, readableTurns, saveTurn, type StoredTurn } from './turns'

answer(aiChatApi.save, ({ params, user }) => {
  saveTurn(params, user, FREE_CHAT)
})

const wordsOf = (turn: StoredTurn) => String(contentOf(turn).text)

/** What the app sent along as the talk so far; empty if it can't be read. */
function historyOf({ history }: StoredTurn): ChatTurn[] {
  try {
    return JSON.parse(history) as ChatTurn[]
  } catch {
    return []
  }
}

answer(aiChatApi.getHistoryList, ({ params, user }) =>
  readableTurns(params, user, FREE_CHAT).map((turn): AiChatEntry => ({
    aiGroup: turn.aiGroup,
    aiRole: turn.aiRole,
    questionCode: turn.questionCode,
    contentJSONObject: { text: wordsOf(turn) },
    historyJSONObject: historyOf(turn),
    createTime: turn.createTime,
  })),
)

/**
 * Puts the facts of a record on site (`dataId`) into sentences: who did what where and when, the products, and what
 * officers said in this conversation.
 */
answer(aiChatApi.smartGenerate, ({ params, user }) => {
  const { record, caseInfo } = siteRecords.read(params.dataId, user)
  const officers = record.lawUserDTOList?.length ? record.lawUserDTOList : caseInfo.officers
  const names = officers.map((one) => one.userName).join('、')
  const timeOfDay = record.startTime?.slice(11, 16)
  const time = record.startTime ? `${dayText(record.startTime)}${timeOfDay}，` : ''
  const place = record.place ? `在${record.place}` : ''
  const party = partyOfRecord(record.litigantName, caseInfo.party)
  const action = recordWords('siteRecord', record.type).act
  const sentences = [`${time}执法人员${names}${place}对${party}进行${action}`]

  const products = recordsOfCase(caseProducts, caseInfo).map((one) => productLine(one))
  if (products.length) sentences.push(`现场涉及产品：${products.join('；')}`)

  const descriptions = readableTurns(params, user, FREE_CHAT)
    .filter((turn) => turn.aiGroup === params.aiGroup && turn.aiRole === 'user')
    .map(wordsOf)
    .filter((text) => !isOnlyRequest(text))
  sentences.push(...descriptions)

  // Each ends with one full stop, whatever the officer typed.
  return sentences.map((one) => one.replace(/[。；\s]*$/, '。')).join('')
})
