import { processApi, type OfficeCard } from '@/api/workflow'
import { officeCards, type CardKind, type CardName } from '@/rules/officeCards'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areStored } from '../../server/files'
import { ofUnit, own } from '../../server/rights'
import type { Account } from '../accounts'
import { isBegun, onApproval, stepInHand } from './engine'
import { addProcess, agree, templates, type Step } from './processes'

/** Office processes, whose record is a card that passes from hand to hand. */

interface Card {
  id: string
  unitId: string
  userId: string
  fields: Record<string, string>
  /** What the opinions said before the task that wrote last, so that a second try signs once. */
  before: Record<string, string>
  lastTask: string
}

const step = (key: string, name: string, role: string, ...writes: string[]): Step => ({
  key,
  name,
  role,
  writes,
  buttons: [agree, ['_flow_back', '退回'], ['_flow_add_multi_instance', '加签'], ...templates],
})

/** After the last step there is nobody to choose. */
const ending = (last: Step): Step => ({
  ...last,
  buttons: last.buttons.map((button) => (button === agree ? (['custom_agree', '办结'] as const) : button)),
})

const office = step('office', '办公室审核', 'law_officer', 'officeOpinions')
const deputy = step('deputy', '分管领导审批', 'law_officer', 'slaveOpinions')
const leader = step('leader', '主要领导审批', 'approver', 'mainOpinions')
const handling = step(
  'handling',
  '承办科室办理',
  'law_officer',
  'departmentOpinions',
  'dealwith',
  'dealwithAttachment',
)

const processes: Record<CardName, { key: string; name: string; steps: Step[] }> = {
  call: { key: 'Process_office_call', name: '来电处理', steps: [office, deputy, leader, ending(handling)] },
  post: {
    key: 'Process_office_post',
    name: '发文审批',
    steps: [
      step('law', '法制科审核', 'law_officer', 'lawOpinion', 'reviewer'),
      step('office', '办公室审核', 'law_officer', 'officeOpinion', 'printNumber'),
      deputy,
      ending(leader),
    ],
  },
  read: { key: 'Process_office_read', name: '收文阅批', steps: [office, deputy, leader, ending(handling)] },
}

const later = ['dealwith', 'dealwithAttachment', 'reviewer']

function officeCard(name: CardName) {
  const { lines, table, formUrl }: CardKind = officeCards[name]
  const { steps, ...process } = processes[name]
  const cards = collection<Card>(table, () => [])
  const opinions = lines.filter((line) => line.kind === 'opinion').map(({ field }) => field)
  const files = lines.filter((line) => line.kind === 'files').map(({ field }) => field)
  const begins = lines.map(({ field }) => field).filter((field) => ![...opinions, ...later].includes(field))
  addProcess({ ...process, category: '办公流程', formUrl, table, steps, begins, listed: true })
  onApproval(table, {
    started: ({ instance, user }) => void own(cards.get(instance.businessId), user),
  })

  /** The fields that the officer may write: all that a new card begins with, later those of his step. */
  function writable(known: Card | undefined, user: Account): readonly string[] {
    if (known && isBegun(table, known.id)) return stepInHand(table, known.id, user).writes ?? []
    return !known || known.userId === user.id ? begins : forbid()
  }

  return {
    read(id: string, user: Account) {
      const { fields } = ofUnit(cards.get(id), user)
      return { ...fields, id } as OfficeCard
    },
    save(sent: Partial<OfficeCard>, user: Account) {
      const known = sent.id ? ofUnit(cards.get(sent.id), user) : undefined
      const writes = writable(known, user)
      const own = writes.filter((field) => !opinions.includes(field) && sent[field] !== undefined)
      if (!areStored(files.map((field) => (own.includes(field) ? sent[field] : '')).join()))
        refuse('附件有误')
      const again = !!sent.taskId && known?.lastTask === sent.taskId
      const before = again ? known.before : (known?.fields ?? {})
      const said = writes.filter((field) => opinions.includes(field) && sent[`${field}New`])
      const { id } = cards.save({
        ...(known ?? { unitId: user.unitId, userId: user.id }),
        fields: {
          ...known?.fields,
          ...Object.fromEntries(own.map((field) => [field, sent[field] ?? ''])),
          ...Object.fromEntries(said.map((field) => [field, (before[field] ?? '') + sent[`${field}New`]])),
        },
        before,
        lastTask: sent.taskId ?? '',
      })
      return { businessTable: table, businessId: id }
    },
  }
}

const call = officeCard('call')
answer(processApi.callQueryById, ({ params, user }) => call.read(params.id, user))
answer(processApi.callSave, ({ params, user }) => call.save(params, user))
const post = officeCard('post')
answer(processApi.queryById, ({ params, user }) => post.read(params.id, user))
answer(processApi.save, ({ params, user }) => post.save(params, user))
const read = officeCard('read')
answer(processApi.readQueryById, ({ params, user }) => read.read(params.id, user))
answer(processApi.readSave, ({ params, user }) => read.save(params, user))
