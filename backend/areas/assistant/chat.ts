import { aiChatApi, type AiChatEntry } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { partyName } from '@/rules/checkObject'
import { dayText } from '@/rules/penaltySentence'
import { productLine } from '@/rules/products'
import { recordWords } from '@/rules/recordWords'
import { answer } from '../../server/answer'
import { recordsOfCase } from '../case/caseInfo'
import { caseProducts } from '../case/products'
import { siteRecords } from '../case/siteRecords'
import { isOnlyRequest } from './compose'
import { saveTurn, textOf, turnsAbout, type StoredTurn } from './turns'

answer(aiChatApi.save, ({ params, user }) => void saveTurn(params, user, true))

const said = (turn: StoredTurn) => String(textOf(turn).text)

function historyOf({ history }: StoredTurn): ChatTurn[] {
  try {
    return JSON.parse(history) as ChatTurn[]
  } catch {
    return []
  }
}

answer(aiChatApi.getHistoryList, ({ params, user }) =>
  turnsAbout(params, user, true).map((turn): AiChatEntry => ({
    aiGroup: turn.aiGroup,
    aiRole: turn.aiRole,
    questionCode: turn.questionCode,
    contentJSONObject: { text: said(turn) },
    historyJSONObject: historyOf(turn),
    createTime: turn.createTime,
  })),
)

answer(aiChatApi.smartGenerate, ({ params, user }) => {
  const { record, caseInfo } = siteRecords.read(params.dataId, user)
  const officers = (record.lawUserDTOList?.length ? record.lawUserDTOList : caseInfo.officers).map(
    (one) => one.userName,
  )
  const products = recordsOfCase(caseProducts, caseInfo).map((one) => productLine(one))
  const time = record.startTime ? `${dayText(record.startTime)}${record.startTime.slice(11, 16)}，` : ''
  const described = turnsAbout(params, user, true)
    .filter((turn) => turn.aiGroup === params.aiGroup && turn.aiRole === 'user')
    .map(said)
    .filter((text) => !isOnlyRequest(text))
  return [
    `${time}执法人员${officers.join('、')}${record.place ? `在${record.place}` : ''}对${partyName(caseInfo.party)}进行${recordWords('siteRecord', record.type).act}`,
    ...(products.length ? [`现场涉及产品：${products.join('；')}`] : []),
    ...described,
  ]
    .map((one) => one.replace(/[。；]?$/, '。'))
    .join('')
})
