import { ref } from 'vue'
import { ok, SIGNED_SINCE, type Batch, type Envelope } from '@/api/operation'
import { siteCheckApi, type GivenAnswer } from '@/api/inspection/siteCheck'
import { getCurDateFullTime } from '@/utils/dates'
import { storageTool } from '@/utils/storageTool'
import { tipLong } from '@/utils/tipTool'
import { batchForCheck, currentCheck } from './openCheck'
import { currentUser } from './session'

/** An answer about an item of an inspection, on its way to the back end. */
interface WaitingAnswer extends GivenAnswer {
  /** Of the item, as its name is. */
  id: string
  name: string
  checklistId: string
  ofProduct: boolean
  /** That product, or the inspection. */
  of: string
  /** What the screen showed before: who only lets that stand hasn't seen what a colleague has found since. */
  seen: GivenAnswer['isIllegal']
  /** The officer is done with the product. */
  finished: boolean
}

/** What has no answer from the back end yet, in the order in which it was given; the app may end meanwhile. */
const key = () => `itemAnswers/${currentUser()?.id ?? ''}`
export const waitingAnswers = () => storageTool.data.get<WaitingAnswer[]>(key()) ?? []

const keep = (answers: WaitingAnswer[]) =>
  answers.length ? storageTool.data.set(key(), answers) : storageTool.data.remove(key())

/** How many of the inspection in hand could not be sent when that was tried last. */
export const unsentAnswerCount = ref(0)
const countUnsent = () => {
  const { checklistId } = currentCheck() ?? {}
  unsentAnswerCount.value = waitingAnswers().filter((one) => one.checklistId === checklistId).length
}
/** Grows when something else stands than the officer said: the back end refused it, or a colleague has found more. */
export const overruledCount = ref(0)

const same = (a: WaitingAnswer, b: WaitingAnswer) => JSON.stringify(a) === JSON.stringify(b)

/** What the back end has about the item by now. */
async function storedAnswer({ id, of, ofProduct }: WaitingAnswer) {
  if (ofProduct) {
    const reply = await siteCheckApi.getProductCheckList({ productId: of })
    const items = reply.data?.flatMap((group) => group.inspProductRecordList)
    return { reply, stored: items?.find((one) => one.productRecordId === id) }
  }
  const reply = await siteCheckApi.getMainCheckList({ checklistId: of })
  const items = reply.data?.flatMap((group) => group.inspRecordList)
  return { reply, stored: items?.find((one) => one.recordId === id) }
}

/** What goes by itself asks nothing, until the officer sends it. */
const batch: Batch = { asks: false }

function save({ id, checklistId, ofProduct, finished, isChecked, isIllegal, answerTime }: WaitingAnswer) {
  const answer = { isChecked, isIllegal, answerTime }
  const own = batchForCheck(checklistId, batch)
  return ofProduct
    ? siteCheckApi.saveProductItemRecord(
        { productRecordId: id, isComplete: finished ? 1 : 0, ...answer },
        own,
      )
    : siteCheckApi.saveMainItemRecord({ recordId: id, ...answer }, own)
}

async function send(answer: WaitingAnswer): Promise<Envelope & { overtaken?: boolean }> {
  if (answer.isIllegal !== answer.seen) return save(answer)
  const { reply, stored } = await storedAnswer(answer)
  if (!ok(reply) || stored?.isChecked !== '1') return ok(reply) ? save(answer) : reply
  const { isIllegal } = stored
  const done = answer.finished ? await save({ ...answer, isIllegal }) : reply
  return { ...done, overtaken: isIllegal !== answer.isIllegal }
}

async function sendEach() {
  const tried: WaitingAnswer[] = []
  const refused: string[] = []
  const next = () => waitingAnswers().find((answer) => !tried.some((one) => same(one, answer)))
  for (let answer = next(); answer; answer = next()) {
    tried.push(answer)
    const reply = await send(answer)
    // Without a code nobody has decided about it.
    if (!reply.code && !reply.forbidden) continue
    const sent = answer
    if (reply.code === SIGNED_SINCE) {
      // What waits goes once the officer has agreed to that.
      tried.push(...waitingAnswers().filter((one) => one.checklistId === sent.checklistId))
      continue
    }
    const reason = reply.forbidden ? '权限不足' : reply.msg || '保存失败'
    if (!ok(reply)) refused.push(`检查结果未保存（${sent.name}）：${reason}`)
    const stands = ok(reply) && !reply.overtaken
    const left = waitingAnswers().filter((one) => !same(one, sent))
    keep(left.map((one) => (stands && one.id === sent.id ? { ...one, seen: sent.isIllegal } : one)))
    if (!stands) overruledCount.value++
  }
  if (refused.length) tipLong(refused.join('\n'))
  return batch.asks
}

let work: Promise<boolean> | undefined

/** Sends what waits, one after the other. True while the officer, who sends it himself, hasn't declined. */
export function sendAnswers(byHand = false) {
  batch.asks ||= byHand
  return (work ??= sendEach().finally(() => {
    work = undefined
    batch.asks = false
    countUnsent()
  }))
}

/** Keeps an answer until the back end has it; a later one about the same item takes its place, but not its time. */
export function queueAnswer(answer: WaitingAnswer) {
  const before = waitingAnswers().find((one) => one.id === answer.id)
  const others = waitingAnswers().filter((one) => one.id !== answer.id)
  const { seen, finished, answerTime = getCurDateFullTime() } = before ?? answer
  keep([...others, { ...answer, seen, finished: answer.finished || finished, answerTime }])
  // Without a network each tap would wait for it, and say so.
  if (unsentAnswerCount.value) countUnsent()
  else sendAnswers(true)
}

const AGAIN = 30_000

/** While a check on site is open, what waits is sent as soon as it can be. */
export function keepSendingAnswers() {
  sendAnswers()
  const timer = setInterval(() => navigator.onLine && waitingAnswers().length && sendAnswers(), AGAIN)
  return () => clearInterval(timer)
}
