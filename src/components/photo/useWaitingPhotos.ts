import { onBeforeUnmount, ref, shallowRef, watch } from 'vue'
import type { Batch } from '@/api/operation'
import { pick } from '@/components/dialog/prompts'
import {
  removeWaitingPhoto,
  inTurn,
  addWaitingPhoto,
  uploadPhoto,
  markAsShown,
  waitingPhotos,
  type NewPhoto,
  type UploadedPhoto,
  type WaitingPhoto,
} from '@/services/waitingPhotos'
import { createWaitingSender } from '@/services/waitingSender'
import { tip, tipLong, withLoading } from '@/utils/tipTool'

/** So often waiting photos are sent again, in milliseconds. */
const RETRY_PAUSE = 20_000

/**
 * Photos of a record that wait to be sent to the file service. The phone keeps them and tries again until they are
 * stored. `addToRecord` then adds a stored photo to its record, or answers the message about what went wrong. Only
 * when the officer sends the photo himself (`byHand`), questions and messages may appear.
 */
export function useWaitingPhotos(
  recordName: () => string,
  addToRecord: (sent: UploadedPhoto, photo: WaitingPhoto, byHand: boolean) => Promise<string | void>,
) {
  const waiting = shallowRef<WaitingPhoto[]>([])
  const sending = ref(false)
  let sendingAll: Promise<unknown> | undefined
  let isClosed = false

  async function removeFromPhone(photo: WaitingPhoto) {
    await removeWaitingPhoto(photo)
    waiting.value = waiting.value.filter((one) => one.id !== photo.id)
  }

  /** Sends a photo once earlier work on its record has ended. Answers the message if it failed. */
  const send = (photo: WaitingPhoto, byHand: boolean) => inTurn(photo.record, () => sendNow(photo, byHand))
  async function sendNow(photo: WaitingPhoto, byHand: boolean): Promise<string | undefined> {
    const sent = await uploadPhoto(photo)
    if ('problem' in sent) return sent.problem
    // If the officer has gone on to another record meanwhile, the photo waits until its own record is open again.
    // Photos of inspections don't wait for that: `services/itemPhotos.ts` sends them.
    if (isClosed || photo.record !== recordName()) return undefined
    const problem = await addToRecord(sent, photo, byHand)
    if (problem) return problem
    await removeFromPhone(photo)
    return undefined
  }

  /** `mayAsk`: questions and messages may appear, because the officer himself sends the photos. */
  const batch: Batch = { mayAsk: false }

  async function sendEach() {
    sending.value = true
    try {
      for (const photo of waiting.value) {
        const byHand = batch.mayAsk
        const problem = await send(photo, byHand)
        if (!problem || !byHand) continue
        tipLong(problem)
        // After one failure, the other photos are sent without questions and messages. So the officer who refuses to
        // give up signatures for one photo isn't asked again for the next.
        batch.mayAsk = false
      }
    } finally {
      sending.value = false
    }
  }
  const runSending = createWaitingSender(batch, sendEach)

  /** If the officer sends the photos himself, he learns how that ends. */
  function sendAll(byHand = false) {
    sendingAll = runSending(byHand)
    return sendingAll
  }

  /** If the photo has just been sent, it stays in its record. */
  async function deletePhoto(photo: WaitingPhoto) {
    await sendingAll
    await removeFromPhone(photo)
  }

  /**
   * Offers to send all waiting photos again, or to delete this one: a photo that can never be sent would block its
   * record for ever.
   */
  async function offerRetryOrDelete(photo: WaitingPhoto) {
    const choice = await pick({
      cancel: '取消',
      options: [
        { text: '重新上传', value: () => sendAll(true) },
        { text: '删除', value: () => deletePhoto(photo) },
      ],
    })
    await choice?.()
  }

  /** Sends a new photo. If that fails, the officer is told why, and whether the phone keeps the photo. */
  async function add(photo: Omit<NewPhoto, 'record'>, word: '照片' | '文件') {
    const waitingPhoto = await addWaitingPhoto({ ...photo, record: recordName() })
    const problem = await send(waitingPhoto, true)
    if (!problem) return
    if (waitingPhoto.record === recordName()) waiting.value = [...waiting.value, waitingPhoto]
    // Only a photo that the phone could store has a positive id.
    const fate =
      waitingPhoto.id > 0
        ? `${word}已保存在手机上，稍后自动上传`
        : `手机无法保存${word}，上传完成前请不要退出应用`
    tipLong(`${problem}，${fate}`)
  }

  /** While a record is marked as shown, only the page that shows it sends its photos. */
  let unmarkShownRecord = () => {}
  watch(
    recordName,
    async (name) => {
      unmarkShownRecord()
      unmarkShownRecord = markAsShown(name)
      waiting.value = []
      const photosOfRecord = await inTurn(name, () => waitingPhotos((one) => one === name))
      if (name !== recordName()) return
      waiting.value = photosOfRecord
      sendAll()
    },
    { immediate: true },
  )
  const sendOnline = () => void sendAll()
  const timer = setInterval(() => waiting.value.length && sendAll(), RETRY_PAUSE)
  addEventListener('online', sendOnline)
  onBeforeUnmount(() => {
    isClosed = true
    unmarkShownRecord()
    clearInterval(timer)
    removeEventListener('online', sendOnline)
  })

  /**
   * Sends the waiting photos before their form is saved. False if some still can't be sent: the officer is told how
   * many, with the `unit` behind the number, such as "张照片".
   */
  async function sendWaiting(unit: string) {
    if (waiting.value.length) await withLoading(sendAll())
    if (waiting.value.length) tip(`还有${waiting.value.length}${unit}未上传，请检查网络后重试`)
    return !waiting.value.length
  }

  return { waiting, sending, add, offerRetryOrDelete, sendWaiting, deletePhoto }
}
