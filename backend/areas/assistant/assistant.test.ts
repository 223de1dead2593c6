import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import {
  aiChatApi,
  aiDialogApi,
  modelApi,
  type AiDialogRecord,
  type AiDialogTurn,
  type ModelAddress,
} from '@/api/assistant'
import { gpBasicApi } from '@/api/case/investigation'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { authorization } from '@/api/modelAddress'
import type { ChatTurn, ModelFrame } from '@/api/modelWire'
import { onsitePunishApi } from '@/api/onsitePunish'
import { resetCollections } from '../../server/collection'
import { clearFaults, orderFault } from '../../server/faults'
import { createServer } from '../../server/server'
import { signIn } from '../../server/testing'
import { compose } from './compose'
import { questionsToAsk, flows } from './flows'

const app = await createServer()
await app.ready()
afterAll(() => app.close())
beforeEach(() => {
  resetCollections()
  clearFaults()
})

test("the language model's address is signed in the way that its service checks", () => {
  const account = {
    appId: '',
    key: '0123456789abcdef0123456789abcdef',
    secret: 'Secret0123456789Secret0123456789',
  }
  const text = authorization(account, 'chat.example', '/v3.5/chat', 'Wed, 23 Dec 2026 09:05:03 GMT')
  expect(Buffer.from(text, 'base64').toString()).toBe(
    'api_key="0123456789abcdef0123456789abcdef", algorithm="hmac-sha256", headers="host date request-line", signature="9qE6wzyX4jHMoQLs4RXH+r4tLGgS2GSkCHA6Iz4XS6Q="',
  )
})

test('with an account in the settings, officers get the address of the language model itself', async () => {
  vi.stubEnv('MODEL_APP_ID', 'abcdef12')
  vi.stubEnv('APP_MODEL_MAIL_ASSISTANT', 'abcdefabcdef_v1')
  const officer = await signIn(app, 1)
  const addresses = ['chat', 'mail'].map(async (writer) => (await officer(modelApi.address, { writer })).data)
  expect(await Promise.all(addresses)).toMatchObject([
    {
      address: expect.stringMatching(
        /^wss:\/\/chat\.example\/v3\.5\/chat\?authorization=[\w+/=]+&date=\w{3},%20[^ ]+GMT&host=chat\.example$/,
      ),
      appId: 'abcdef12',
      domain: 'generalv3.5',
    },
    { address: expect.stringMatching(/^wss:\/\/assistants\.example\/v1\/assistants\/abcdefabcdef_v1\?/) },
  ])
  vi.unstubAllEnvs()
})

/** The status of the frame that ends an answer. */
const LAST = 2

/** Answers what the service says until the connection closes. */
async function converse({ address, appId }: ModelAddress, text: ChatTurn[]) {
  const socket = await app.injectWS('/websocket' + address)
  const frames: ModelFrame[] = []
  socket.on('message', (data) => {
    frames.push(JSON.parse(String(data)) as ModelFrame)
    if (frames.at(-1)!.header.status === LAST) socket.close()
  })
  socket.send(JSON.stringify({ header: { app_id: appId }, payload: { message: { text } } }))
  await new Promise((closed) => socket.on('close', closed))
  const pieces = frames.flatMap((frame) => frame.payload?.choices?.text ?? []).map((piece) => piece.content)
  return { statuses: frames.map((frame) => frame.header.status), text: pieces.join(''), frames }
}

const question: ChatTurn[] = [{ role: 'user', content: '周五下午三点开会；请带台账' }]

test('the stand-in answers word by word, in the chat and as a writer of letters, but only at a signed address', async () => {
  const officer = await signIn(app, 1)
  const { data: chat } = (await officer(modelApi.address, { writer: 'chat' })) as { data: ModelAddress }
  const { statuses, text } = await converse(chat, question)
  expect([statuses[0], new Set(statuses.slice(1, -1)), statuses.at(-1)]).toEqual([0, new Set([1]), LAST])
  expect(text).toBe('（模拟生成）周五下午三点开会。请带台账。')

  const { data: notice } = (await officer(modelApi.address, { writer: 'notice' })) as { data: ModelAddress }
  const requestForAnotherText: ChatTurn[] = [
    ...question,
    { role: 'assistant', content: '…' },
    { role: 'user', content: '重新生成' },
  ]
  const [first, second] = [await converse(notice, question), await converse(notice, requestForAnotherText)]
  for (const { text } of [first, second])
    expect(text).toMatch(/^（模拟生成）.*通知\n.*\n周五下午三点开会。\n请带台账。/)
  expect(first.text).not.toBe(second.text)

  // A conversation without words is refused, and so is an address with another signature.
  for (const text of [[], [{ role: 'user' }], [null, ...question]])
    expect((await converse(chat, text as ChatTurn[])).frames).toMatchObject([{ header: { code: 1 } }])
  await expect(
    converse({ ...chat, address: chat.address.replace(/(authorization=)../, '$1AA') }, question),
  ).rejects.toThrow()
})

test.each([
  ['关于秋季检查的通知；周五报送名单', '关于秋季检查的通知'],
  ['秋季检查，周五报送名单', '关于秋季检查的通知'],
  ['', '关于有关事项的通知'],
])('a notice about "%s" is headed %s', (content, heading) => {
  const [firstLine] = compose([{ role: 'user', content }], 'notice').split('\n')
  expect(firstLine).toBe(`（模拟生成）${heading}`)
})

test('the stand-in can be made to break off in the middle of its answer', async () => {
  const officer = await signIn(app, 1)
  const { data } = (await officer(modelApi.address, { writer: 'chat' })) as { data: ModelAddress }
  orderFault({ method: 'GET', path: '/websocket/model/v3.5/chat', fault: 'broken' })
  const { statuses, text } = await converse(data, question)
  expect(statuses).not.toContain(LAST)
  expect(text.length).toBeGreaterThan(4)
})

/** A turn of a dialog: the officer's request for a mail, unless `more` says otherwise. */
const turn = (more: Partial<AiDialogTurn>): AiDialogTurn => ({
  aiModule: 'mail',
  dataId: '1',
  aiGroup: '1',
  aiRole: 'user',
  content: '{"text":"写一封邮件","data":{}}',
  questionCode: '',
  history: '[]',
  jump: false,
  ...more,
})

test('an officer finds his dialogs in the history by day and minute, and a colleague finds none of them', async () => {
  const [officer, colleague] = [await signIn(app, 1), await signIn(app, 2)]
  await officer(aiDialogApi.save, turn({ aiRole: 'sys', questionCode: 'start', content: '{"text":"您好"}' }))
  await officer(aiDialogApi.save, turn({}))
  // In this dialog only the assistant has spoken, so the history leaves it out.
  await officer(aiDialogApi.save, turn({ aiGroup: '2', aiRole: 'sys', questionCode: 'start' }))
  const subject = { aiModule: 'mail', dataId: '1' }
  const { data: days } = await officer(aiDialogApi.getHistoryList, subject)
  expect(days).toMatchObject([{ timeList: [{ dataList: [{ title: '写一封邮件', aiGroup: '1' }] }] }])
  const { data: turns } = await officer(aiDialogApi.open, { ...subject, aiGroup: '1' })
  expect((turns as AiDialogRecord[]).map((one) => one.contentJSONObject.text)).toEqual(['您好', '写一封邮件'])
  expect((await colleague(aiDialogApi.open, subject)).data).toEqual([])
  expect((await officer(aiDialogApi.save, turn({ content: 'x' }))).msg).toBe('内容有误')
})

test('questions follow from the answers before them, which become the instruction', async () => {
  const officer = await signIn(app, 1)
  await officer(onsitePunishApi.savePunishLocation, { id: '1', punishLocation: '西街3号' })
  const subject = { aiModule: 'gp_onsite', dataId: '1' } as const
  const { data: greeting } = await officer(aiDialogApi.start, subject)
  const dialog = { ...subject, aiGroup: greeting.aiGroup as string }
  const nextQuestion = async () => (await officer(aiDialogApi.next, dialog)).data as AiDialogRecord
  const saveAnswer = ({ questionCode, questionId, branch }: AiDialogRecord, content: object, jump = false) =>
    officer(
      aiDialogApi.save,
      turn({
        ...dialog,
        questionCode,
        questionId,
        branch,
        isInformation: 1,
        content: JSON.stringify(content),
        jump,
      }),
    )

  const answers: Record<string, object> = {
    address: { text: '确定', data: { punishLocation: '东街12号' } },
    litigant: { text: { enterpriseNature: 1, personUsername: '陆耕原' } },
    behavior: { text: '无证经营' },
    legalProvision: { text: '第八条' },
    goods: { text: '禾田牌种子' },
    buy: {
      text: { buyNumber: '20袋', buyProof: '无', item: [] },
      data: {
        buyNumber: '20袋',
        buyProof: '无',
        item: [{ model: 'buyNumber', options: { defaultValue: '20袋' } }],
      },
    },
    sale: { text: { item: [] }, data: { item: [] } },
  }
  const codes: string[] = []
  let asked = await nextQuestion()
  while (asked.questionCode !== 'aiOutput') {
    codes.push(asked.questionCode)
    // The form shows the place that the case has already.
    if (asked.questionCode === 'address')
      expect(asked.questionVO!.form!.list[0].options.defaultValue).toBe('西街3号')
    // A question without an answer here is skipped.
    const answer = answers[asked.questionCode]
    await saveAnswer(asked, answer ?? { text: '跳过' }, !answer)
    asked = await nextQuestion()
  }
  expect(codes).toEqual(
    'currentTime address lawUser litigant behavior legalProvision goods buy sale supplement'.split(' '),
  )
  expect(asked.contentJSONObject.instruction).toMatch(
    /^处罚地点：东街12号\n当事人：陆耕原\n违法行为：无证经营\n违法条款：第八条\n涉案产品：禾田牌种子\n进货情况：进货数量20袋，进货凭证无\n输出要求/,
  )

  // Choosing a question to change isn't an answer to it yet.
  await officer(
    aiDialogApi.save,
    turn({ ...dialog, questionId: 'goods', isInformation: 0, branch: 'modify' }),
  )
  const { data: list } = await officer(aiDialogApi.modify, dialog)
  expect(list.questionVO.buttonList).toContainEqual({ code: 'buy', name: '进货情况' })
  const reopenQuestion = async (questionId: string) =>
    (await officer(aiDialogApi.modifyInformation, { ...dialog, questionId })).data as AiDialogRecord
  expect((await reopenQuestion('buy')).questionVO!.form!.list[1].options.defaultValue).toBe('20袋')
  await saveAnswer(await reopenQuestion('goods'), { text: '跳过' }, true)
  const { contentJSONObject } = await nextQuestion()
  expect(contentJSONObject.instruction).not.toMatch(/进货|种子/)

  const { data: log } = await officer(aiDialogApi.open, subject)
  expect((log as AiDialogRecord[]).slice(0, 3)).toMatchObject([
    { questionCode: 'start', aiRole: 'sys' },
    { questionCode: 'currentTime', aiRole: 'sys' },
    { questionCode: 'currentTime', aiRole: 'user' },
  ])
  // Other units can't go on with the dialog.
  expect(await (await signIn(app, 11))(aiDialogApi.next, dialog)).toMatchObject({ status: 403 })
})

test.each([
  ['pesticides that are named already', '2', { goods: {} }, ['goods', 'buy', 'sale']],
  ['pesticides whose names were skipped', '2', { goods: { jump: true } }, ['goods']],
  ["pesticides that aren't named yet", '2', {}, ['goods']],
  ['machinery', '8', {}, ['driverLicense', 'farmMachinery']],
  ['fishing', '9', {}, ['fishingBoat', 'fishingTool', 'fishingHarvest']],
])('in a case about %s only the questions that apply are asked', (_, lawTypeCode, answers, expected) => {
  const { questions } = flows.gp_onsite!
  const common = questionsToAsk(questions, '', new Map()).map((one) => one.id)
  const ids = questionsToAsk(questions, lawTypeCode, new Map(Object.entries(answers))).map((one) => one.id)
  expect(ids.filter((id) => !common.includes(id))).toEqual(expected)
})

test('the dialog about a unit’s record proposes the unit as the party, not the person who was present for it', async () => {
  const officer = await signIn(app, 1)
  const { data: record } = await officer(proofSiterecordApi.save, { gpId: '1', litigantName: '罗满仓' })
  const subject = { aiModule: 'gp_proof_siterecord', dataId: record.id as string } as const
  const dialog = { ...subject, aiGroup: (await officer(aiDialogApi.start, subject)).data.aiGroup as string }
  const nextQuestion = async () => (await officer(aiDialogApi.next, dialog)).data as AiDialogRecord
  let asked = await nextQuestion()
  while (asked.questionCode !== 'illegalPerson') {
    const { questionCode, questionId, branch } = asked
    await officer(
      aiDialogApi.save,
      turn({ ...dialog, questionCode, questionId, branch, isInformation: 1, jump: true }),
    )
    asked = await nextQuestion()
  }
  expect(asked.questionVO!.form!.list[0].options.defaultValue).toBe('高粱坪乡春晖肥料销售点')
})

test.each([
  ['a shop', { personName: '满仓种子店', personUsername: '罗满仓' }],
  ['a company whose name alone was typed', { personName: '青禾农资公司' }],
])('what is written about %s names it, not the person who was present', async (_, party) => {
  const officer = await signIn(app, 1)
  const { data: investigation } = await officer(gpBasicApi.gpProofSave, { ...party, lawTypeCode: '1' })
  const { data } = await officer(proofSiterecordApi.save, {
    gpId: investigation.gpId,
    litigantName: '罗满仓',
  })
  const conversation = { aiModule: 'gp_proof_siterecord', dataId: data.id as string, aiGroup: '7' } as const
  const { data: text } = await officer(aiChatApi.smartGenerate, conversation)
  expect(text).toContain(`对${party.personName}进行`)
})

test('what is written about a scene follows from its record and from what the officer says', async () => {
  const officer = await signIn(app, 1)
  // The party of the case is another person.
  const party = { litigantName: '陆耕原' }
  const record = { gpId: '2', type: 2, startTime: '2026-03-01 22:10', place: '东篱区仓库', ...party }
  const officers = [{ userId: '1' }, { userId: '2' }]
  const { data } = await officer(proofSiterecordApi.save, { ...record, lawUserDTOList: officers })
  const conversation = { aiModule: 'gp_proof_siterecord', dataId: data.id as string, aiGroup: '7' } as const
  await officer(aiChatApi.save, turn({ ...conversation, content: '{"text":"货架上有过期农药"}' }))
  await officer(aiChatApi.save, turn({ ...conversation, content: '{"text":"重新生成"}' }))
  const { data: text } = await officer(aiChatApi.smartGenerate, conversation)
  expect(text).toMatch(
    /^2026年3月1日22:10，执法人员陈立农、.+在东篱区仓库对陆耕原进行勘验。.*货架上有过期农药。$/,
  )

  // The free chat (`aiChatApi`) and the assistant's questions (`aiDialogApi`) about the same record stay apart.
  expect((await officer(aiDialogApi.open, conversation)).data).toEqual([])
  expect((await officer(aiChatApi.getHistoryList, conversation)).data).toHaveLength(2)
  // Other units can't read the conversation, and a colleague who isn't on the case can't write into it.
  expect(await (await signIn(app, 11))(aiChatApi.getHistoryList, conversation)).toMatchObject({ status: 403 })
  const colleague = await signIn(app, 4)
  expect(await colleague(aiChatApi.save, turn(conversation))).toMatchObject({ status: 403 })
})
