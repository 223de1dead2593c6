import { processApi, type CallCard, type PostCard, type ReadCard } from '@/api/workflow'
import { officeCards, type CardKind, type CardName } from '@/rules/officeCards'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areStoredFiles } from '../../server/files'
import { requireSameUnit, requireOwn } from '../../server/rights'
import type { Account } from '../accounts'
import { approvedAt, hasProcess, onApproval, requireWaitingStep } from './engine'
import { addProcess, agreeButton, templateButtons, type Step } from './processes'

/** Office processes, whose record is a card that passes from hand to hand. */

interface Card {
  id: string
  unitId: string
  userId: string
  fields: Record<string, string>
  /**
   * What was said in which task: a second try says it once, unless others have heard it, and who takes his step back
   * takes his own words.
   */
  said?: { taskId: string; field: string; html: string; heard?: boolean }[]
}

const step = (key: string, name: string, role: string, ...writes: string[]): Step => ({
  key,
  name,
  role,
  writes,
  buttons: [agreeButton, ['_flow_back', '退回'], ['_flow_add_multi_instance', '加签'], ...templateButtons],
})

/** After the last step there is nobody to choose. */
const ending = (last: Step): Step => ({
  ...last,
  buttons: last.buttons.map((button) =>
    button === agreeButton ? (['custom_agree', '办结'] as const) : button,
  ),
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

function officeCard<C extends CallCard | PostCard | ReadCard>(name: CardName) {
  const { lines, table, formUrl }: CardKind = officeCards[name]
  const { steps, ...process } = processes[name]
  const cards = collection<Card>(table, () => [])
  const opinions = lines.filter((line) => line.kind === 'opinion').map(({ field }) => field)
  const files = lines.filter((line) => line.kind === 'files').map(({ field }) => field)
  const begins = lines.map(({ field }) => field).filter((field) => ![...opinions, ...later].includes(field))
  addProcess({ ...process, category: '办公流程', formUrl, table, steps, startFields: begins, listed: true })
  onApproval(table, {
    started({ instance, user }) {
      requireOwn(cards.get(instance.businessId), user)
      if (approvedAt(table, instance.businessId)) refuse('审批已通过，不能重复发起')
    },
    opinion({ instance, message }) {
      const { id, said = [] } = cards.get(instance.businessId)!
      if (message) cards.save({ id, said: said.map((one) => ({ ...one, heard: true })) })
    },
    takenBack({ instance, undone }) {
      const { id, said = [] } = cards.get(instance.businessId)!
      cards.save({ id, said: said.filter((one) => undone.every((task) => task.id !== one.taskId)) })
    },
  })

  /** The fields that the officer may write: all that a new card begins with, later those of his step. */
  function writable(known: Card | undefined, user: Account): readonly string[] {
    if (known && hasProcess(table, known.id))
      return requireWaitingStep(table, known.id, user).step.writes ?? []
    return !known || known.userId === user.id ? begins : forbid()
  }

  return {
    read(id: string, user: Account) {
      const { fields, said = [] } = requireSameUnit(cards.get(id), user)
      // Cards of an earlier version hold all opinions among their fields.
      const words = opinions.map((field) => [
        field,
        said.reduce((all, one) => all + (one.field === field ? one.html : ''), fields[field] ?? ''),
      ])
      return { ...fields, ...Object.fromEntries(words), id } as C
    },
    save(card: C, user: Account) {
      const sent = card as unknown as Record<string, string | undefined>
      const { id = '', taskId = '' } = sent
      const known = id ? requireSameUnit(cards.get(id), user) : undefined
      const writes = writable(known, user)
      const own = writes.filter((field) => !opinions.includes(field) && sent[field] !== undefined)
      if (!areStoredFiles(files.map((field) => (own.includes(field) ? sent[field] : '')).join()))
        refuse('附件有误')
      const said = writes.flatMap((field) => {
        const html = opinions.includes(field) && sent[`${field}New`]
        return html ? [{ taskId, field, html }] : []
      })
      const others = (known?.said ?? []).filter(
        (one) => one.heard || !said.some(({ field }) => one.taskId === taskId && one.field === field),
      )
      const saved = cards.save({
        ...(known ?? { unitId: user.unitId, userId: user.id }),
        fields: { ...known?.fields, ...Object.fromEntries(own.map((field) => [field, `${sent[field]}`])) },
        said: [...others, ...said],
      })
      return { businessTable: table, businessId: saved.id }
    },
  }
}

const call = officeCard<CallCard>('call')
answer(processApi.callQueryById, ({ params, user }) => call.read(params.id, user))
answer(processApi.callSave, ({ params, user }) => call.save(params, user))
const post = officeCard<PostCard>('post')
answer(processApi.queryById, ({ params, user }) => post.read(params.id, user))
answer(processApi.save, ({ params, user }) => post.save(params, user))
const read = officeCard<ReadCard>('read')
answer(processApi.readQueryById, ({ params, user }) => read.read(params.id, user))
answer(processApi.readSave, ({ params, user }) => read.save(params, user))
