import { ref } from 'vue'
import { ok, SIGNED_SINCE, type Batch, type Envelope } from '@/api/operation'
import { siteCheckApi, type ItemAnswer, type TimedAnswer } from '@/api/inspection/siteCheck'
import { getCurDateFullTime } from '@/utils/dates'
import { storageTool } from '@/utils/storageTool'
import { tipLong } from '@/utils/tipTool'
import { askOnlyForCurrentCheck, currentCheck } from './openCheck'
import { currentUser } from './session'
import { createWaitingSender } from './waitingSender'

/** An answer about one item of an inspection. It waits on the phone until the back end has it. */
interface WaitingAnswer extends TimedAnswer {
  /** The id of the item, and its name. */
  id: string
  name: string
  checklistId: string
  /** The item belongs to a product, not to the inspected party. */
  ofProduct: boolean
  /** The id of that product; for an item of the party, the id of the inspection. */
  of: string
  /**
   * The answer that the screen showed before. An officer who gives the same one only confirms it, so it doesn't replace
   * what a colleague has found since. After a lost reply it is "unknown": the stored answer is then probably the
   * officer's own earlier one, and his latest answer replaces it in any case.
   */
  seen: TimedAnswer['isIllegal'] | 'unknown'
  /** The officer has finished checking the product. */
  finished: boolean
}

const storageKey = () => `itemAnswers/${currentUser()?.id ?? ''}`

/**
 * The answers that the back end doesn't have yet, the latest at the end. They are still there when the app
 * starts again.
 */
export const waitingAnswers = () => storageTool.data.get<WaitingAnswer[]>(storageKey()) ?? []

/** Answers false if the phone is full: then the answers last only until the app ends. */
function storeWaiting(answers: WaitingAnswer[]) {
  return storageTool.data.set(storageKey(), answers.length ? answers : undefined)
}

/**
 * How many answers of the current inspection wait. A new answer is counted at once if others wait already, otherwise
 * only after the attempt to send it.
 */
export const unsentInCurrentCheck = ref(0)

function countUnsent() {
  const { checklistId } = currentCheck() ?? {}
  unsentInCurrentCheck.value = waitingAnswers().filter((one) => one.checklistId === checklistId).length
}

/** The officer's last stored answer about each item, and when it was stored (`performance.now()`). */
const storedAnswers = new Map<string, { answer: ItemAnswer; time: number }>()

/**
 * The officer's own answer about an item, if a list that was asked for at `listTime` may come without it: it still
 * waits, or it was stored while the list was on its way.
 */
export function answerMissingInList(itemId: string, listTime: number): ItemAnswer | undefined {
  const waitingAnswer = waitingAnswers().find((one) => one.id === itemId)
  if (waitingAnswer) return waitingAnswer
  const stored = storedAnswers.get(itemId)
  return stored && stored.time > listTime ? stored.answer : undefined
}

/**
 * Grows when an answer of the officer didn't become the stored one, because the back end refused it or a
 * colleague had answered otherwise. Screens then load the items again.
 */
export const overruledCount = ref(0)

/**
 * Compares the content, because each look into the phone's storage makes new records. `seen` may change while the
 * answer waits, so it doesn't count.
 */
const isSameAnswer = (a: WaitingAnswer, b: WaitingAnswer) =>
  JSON.stringify({ ...a, seen: b.seen }) === JSON.stringify(b)

function setSeen(itemId: string, seen: WaitingAnswer['seen']) {
  storeWaiting(waitingAnswers().map((one) => (one.id === itemId ? { ...one, seen } : one)))
}

async function readStoredItem({ id, of: ownerId, ofProduct }: WaitingAnswer) {
  if (ofProduct) {
    const reply = await siteCheckApi.getProductCheckList({ productId: ownerId })
    const items = reply.data?.flatMap((group) => group.inspProductRecordList)
    return { reply, stored: items?.find((one) => one.productRecordId === id) }
  }
  const reply = await siteCheckApi.getMainCheckList({ checklistId: ownerId })
  const items = reply.data?.flatMap((group) => group.inspRecordList)
  return { reply, stored: items?.find((one) => one.recordId === id) }
}

/**
 * Says by `mayAsk` whether the officer may be asked to give up signatures while answers are sent: only if he sends them
 * himself (`sendAnswers(true)`), and only until he declines.
 */
const batch: Batch = { mayAsk: false }

function save({ id, checklistId, ofProduct, finished, isChecked, isIllegal, answerTime }: WaitingAnswer) {
  const answer = { isChecked, isIllegal, answerTime }
  // He is asked about the signatures of the inspection that he has open, never about those of another one.
  const batchOfCheck = askOnlyForCurrentCheck(checklistId, batch)
  if (!ofProduct) return siteCheckApi.saveMainItemRecord({ recordId: id, ...answer }, batchOfCheck)
  const isComplete = finished ? 1 : 0
  return siteCheckApi.saveProductItemRecord({ productRecordId: id, isComplete, ...answer }, batchOfCheck)
}

const differsFromSeen = ({ isIllegal, seen }: WaitingAnswer) => isIllegal !== seen

/** Saves an answer, unless a colleague's other answer has to stay in its place: then `overruled` is true. */
async function send(answer: WaitingAnswer): Promise<Envelope & { overruled?: boolean }> {
  if (differsFromSeen(answer)) return save(answer)
  const { reply, stored } = await readStoredItem(answer)
  if (!ok(reply)) return reply
  const hasStoredAnswer = stored?.isChecked === '1'
  if (!hasStoredAnswer) return save(answer)
  // The officer only confirmed what he saw, so the stored answer stays, even if a colleague has changed it since. The
  // stored answer is sent back unchanged if the request is needed to say that the product is finished.
  const storedAnswer = stored.isIllegal
  const saved = answer.finished ? await save({ ...answer, isIllegal: storedAnswer }) : reply
  return { ...saved, overruled: storedAnswer !== answer.isIllegal }
}

async function sendEach() {
  /** The answers that this run leaves for the next one. */
  const left: WaitingAnswer[] = []
  const refusals: string[] = []
  for (;;) {
    // The list is read anew each time, because the officer may go on answering meanwhile.
    const answer = waitingAnswers().find((one) => !left.some((other) => isSameAnswer(one, other)))
    if (!answer) break
    const hadNetwork = navigator.onLine
    const reply = await send(answer)
    // The back end has decided if it answered a code, or forbade the change (403, which has no code). Anything else is
    // tried again.
    const isDecided = !!reply.code || reply.forbidden
    if (!isDecided) {
      left.push(answer)
      // The answer goes on waiting. If there was a network, the back end may have stored the changed answer, though its
      // reply was lost.
      if (differsFromSeen(answer) && reply.lost && hadNetwork) setSeen(answer.id, 'unknown')
      continue
    }
    if (reply.code === SIGNED_SINCE) {
      // All answers of this inspection wait until the officer agrees to lose its signature.
      left.push(...waitingAnswers().filter((one) => one.checklistId === answer.checklistId))
      continue
    }
    if (!ok(reply)) {
      const reason = reply.forbidden ? '权限不足' : reply.msg || '保存失败'
      refusals.push(`检查结果未保存（${answer.name}）：${reason}`)
    }
    const isStored = ok(reply) && !reply.overruled
    storeWaiting(waitingAnswers().filter((one) => !isSameAnswer(one, answer)))
    if (!isStored) {
      overruledCount.value++
      continue
    }
    storedAnswers.set(answer.id, { answer, time: performance.now() })
    // If the officer has answered the same item again meanwhile, that answer now changes the one just stored.
    setSeen(answer.id, answer.isIllegal)
  }
  if (refusals.length) tipLong(refusals.join('\n'))
  countUnsent()
}

/** Sends what waits. With `true` the officer sends it himself, so he may be asked to give up signatures. */
export const sendAnswers = createWaitingSender(batch, sendEach)

/**
 * Keeps an answer on the phone and sends it. It replaces a waiting answer about the same item, but keeps the
 * time at which the item was first answered, and what the screen showed before that.
 */
export async function queueAnswer(answer: WaitingAnswer) {
  const earlier = waitingAnswers().find((one) => one.id === answer.id)
  const others = waitingAnswers().filter((one) => one.id !== answer.id)
  const firstAnswer = earlier ?? answer
  const nextAnswer = {
    ...answer,
    seen: firstAnswer.seen,
    answerTime: earlier?.answerTime ?? getCurDateFullTime(),
    finished: answer.finished || firstAnswer.finished,
  }
  const isKept = storeWaiting([...others, nextAnswer])
  // Answers of this inspection that still wait mean that there is no network, or that the officer hasn't agreed to lose
  // a signature. Another try at each tap would only hold him up with messages.
  if (unsentInCurrentCheck.value) countUnsent()
  else await sendAnswers(true)
  if (!isKept && waitingAnswers().length) tipLong('手机无法保存检查结果，上传完成前请不要退出应用')
}

/** Forgets the waiting answers about items that the officer has deleted: the back end would refuse them. */
export function removeWaitingAnswers(isAboutDeletedItem: (answer: WaitingAnswer) => boolean) {
  storeWaiting(waitingAnswers().filter((one) => !isAboutDeletedItem(one)))
  countUnsent()
}

const RETRY_INTERVAL = 30_000

/**
 * Sends the waiting answers now, and again at intervals, while a screen shows how many there are. Returns a function
 * that ends this.
 */
export function keepSendingAnswers() {
  sendAnswers()
  const timer = setInterval(() => {
    if (navigator.onLine && waitingAnswers().length) sendAnswers()
  }, RETRY_INTERVAL)
  return () => clearInterval(timer)
}
