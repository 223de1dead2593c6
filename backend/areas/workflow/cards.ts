import { processApi, type CallCard, type PostCard, type ReadCard } from '@/api/workflow'
import { officeCards, type CardKind, type CardName } from '@/rules/officeCards'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areFileStoreAddresses } from '../../server/files'
import { requireSameUnit, requireOwn } from '../../server/rights'
import { roles, type Account } from '../accounts'
import { approvedAt, hasProcess, onApproval, requireWaitingStep, tasks } from './engine'
import { addProcess, agreeButton, templateButtons, type Step } from './processes'

/** Office processes, such as a letter to be answered. Each has a card that the officers of its steps fill in. */

interface Card {
  id: string
  unitId: string
  userId: string
  fields: Record<string, string>
  /** The opinions, each with the task in which it was given. */
  said?: CardOpinion[]
}

interface CardOpinion {
  taskId: string
  field: string
  html: string
  /** Others were told the opinion, so a later one from the same task is added. Otherwise the later one replaces it. */
  heard?: boolean
}

/** `writes` are the fields of the card that the officer of this step fills in. */
const step = (key: string, name: string, role: string, ...writes: string[]): Step => ({
  key,
  name,
  role,
  writes,
  buttons: [agreeButton, ['_flow_back', '退回'], ['_flow_add_multi_instance', '加签'], ...templateButtons],
})

/** The last step has a button of its own, because nobody is chosen for a next step. */
const asLastStep = (last: Step): Step => ({
  ...last,
  buttons: last.buttons.map((button) => (button === agreeButton ? ['custom_agree', '办结'] : button)),
})

const office = step('office', '办公室审核', roles.officer.enName, 'officeOpinions')
const deputy = step('deputy', '分管领导审批', roles.officer.enName, 'slaveOpinions')
const leader = step('leader', '主要领导审批', roles.approver.enName, 'mainOpinions')
const handling = step(
  'handling',
  '承办科室办理',
  roles.officer.enName,
  'departmentOpinions',
  'dealwith',
  'dealwithAttachment',
)

const processes: Record<CardName, { key: string; name: string; steps: Step[] }> = {
  call: {
    key: 'Process_office_call',
    name: '来电处理',
    steps: [office, deputy, leader, asLastStep(handling)],
  },
  post: {
    key: 'Process_office_post',
    name: '发文审批',
    steps: [
      step('law', '法制科审核', roles.officer.enName, 'lawOpinion', 'reviewer'),
      step('office', '办公室审核', roles.officer.enName, 'officeOpinion', 'printNumber'),
      deputy,
      asLastStep(leader),
    ],
  },
  read: {
    key: 'Process_office_read',
    name: '收文阅批',
    steps: [office, deputy, leader, asLastStep(handling)],
  },
}

/** Fields that are written at a later step, not when the card is begun. */
const laterFields = ['dealwith', 'dealwithAttachment', 'reviewer']

/** Adds the process of one kind of card. Answers the functions that read and save its cards. */
function officeCard<C extends CallCard | PostCard | ReadCard>(name: CardName) {
  const { lines, table, formUrl }: CardKind = officeCards[name]
  const cards = collection<Card>(table, () => [])
  const opinionFields = lines.filter((line) => line.kind === 'opinion').map(({ field }) => field)
  const fileFields = lines.filter((line) => line.kind === 'files').map(({ field }) => field)
  const startFields = lines
    .map(({ field }) => field)
    .filter((field) => ![...opinionFields, ...laterFields].includes(field))
  addProcess({
    ...processes[name],
    category: '办公流程',
    formUrl,
    table,
    startFields,
    startsFromProcessList: true,
  })
  onApproval(table, {
    started({ instance, user }) {
      requireOwn(cards.get(instance.businessId), user)
      if (approvedAt(table, instance.businessId)) refuse('审批已通过，不能重复发起')
    },
    approvedOrAskedToSign({ instance, user, message }) {
      // `message` is the opinion that the officer has typed, which also stands on the card. Others read it from now on,
      // so a later one is added to it (`heard`). If he has typed none, a later one still replaces what he has on the
      // card.
      if (!message) return
      const { id, said = [] } = cards.get(instance.businessId)!
      // Only this officer's opinions: a co-signer may still replace his own.
      const isOwn = (one: CardOpinion) => tasks.get(one.taskId)?.assigneeId === user.id
      cards.save({ id, said: said.map((one) => (isOwn(one) ? { ...one, heard: true } : one)) })
    },
    takenBack({ instance, undone }) {
      // The opinions that were given in the undone tasks no longer count.
      const { id, said = [] } = cards.get(instance.businessId)!
      const undoneIds = undone.map((task) => task.id)
      cards.save({ id, said: said.filter((one) => !undoneIds.includes(one.taskId)) })
    },
  })

  /**
   * The fields that the officer may write: those of a new card, or those of his step once its process has started. With
   * the latter comes the id of his task. Ends the operation if he may write nothing.
   */
  function requireWritable(stored: Card | undefined, user: Account) {
    if (stored && hasProcess(table, stored.id)) {
      const { step: waitingStep, taskId } = requireWaitingStep(table, stored.id, user)
      return { writable: waitingStep.writes ?? [], taskId }
    }
    if (stored && stored.userId !== user.id) forbid()
    return { writable: startFields, taskId: '' }
  }

  return {
    read(id: string, user: Account) {
      const { fields, said = [] } = requireSameUnit(cards.get(id), user)
      const opinions: Record<string, string> = {}
      for (const field of opinionFields) {
        const given = said.filter((one) => one.field === field).map((one) => one.html)
        // Cards of an earlier version have their opinions among `fields`.
        opinions[field] = (fields[field] ?? '') + given.join('')
      }
      return { ...fields, ...opinions, id } as C
    },
    save(card: C, user: Account) {
      const sent = card as unknown as Record<string, string | undefined>
      const { id = '' } = sent
      const stored = id ? requireSameUnit(cards.get(id), user) : undefined
      const { writable, taskId } = requireWritable(stored, user)

      const fields: Record<string, string> = { ...stored?.fields }
      const newFiles: string[] = []
      for (const field of writable) {
        const value = sent[field]
        if (opinionFields.includes(field) || value === undefined) continue
        // The level of secrecy comes as a number.
        fields[field] = `${value}`
        if (fileFields.includes(field)) newFiles.push(value)
      }
      if (!areFileStoreAddresses(newFiles.join())) refuse('附件有误')

      // A new opinion is sent beside the field of all opinions, under its name with "New".
      const newOpinions: CardOpinion[] = []
      for (const field of writable) {
        const html = opinionFields.includes(field) && sent[`${field}New`]
        if (html) newOpinions.push({ taskId, field, html })
      }
      const isReplaced = (one: CardOpinion) =>
        !one.heard && one.taskId === taskId && newOpinions.some(({ field }) => field === one.field)
      const earlierOpinions = (stored?.said ?? []).filter((one) => !isReplaced(one))

      const saved = cards.save({
        ...(stored ?? { unitId: user.unitId, userId: user.id }),
        fields,
        said: [...earlierOpinions, ...newOpinions],
      })
      return { businessTable: table, businessId: saved.id }
    },
  }
}

const callCards = officeCard<CallCard>('call')
answer(processApi.callQueryById, ({ params, user }) => callCards.read(params.id, user))
answer(processApi.callSave, ({ params, user }) => callCards.save(params, user))
const postCards = officeCard<PostCard>('post')
answer(processApi.queryById, ({ params, user }) => postCards.read(params.id, user))
answer(processApi.save, ({ params, user }) => postCards.save(params, user))
const readCards = officeCard<ReadCard>('read')
answer(processApi.readQueryById, ({ params, user }) => readCards.read(params.id, user))
answer(processApi.readSave, ({ params, user }) => readCards.save(params, user))
