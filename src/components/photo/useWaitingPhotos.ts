import { onBeforeUnmount, ref, shallowRef, watch } from 'vue'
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
import { tip, tipLong, withLoading } from '@/utils/tipTool'

const AGAIN = 20_000

/**
 * The photos of a record on their way to the file service. They are kept on the phone and sent again until
 * it has them; `arrived` puts one into its record, or answers what went wrong. Questions come up only where the
 * officer sends it himself (`byHand`).
 */
export function useWaitingPhotos(
  record: () => string,
  arrived: (sent: UploadedPhoto, photo: WaitingPhoto, byHand: boolean) => Promise<string | void>,
) {
  const waiting = shallowRef<WaitingPhoto[]>([])
  const sending = ref(false)
  let work: Promise<void> | undefined
  let closed = false

  async function drop(photo: WaitingPhoto) {
    await removeWaitingPhoto(photo)
    waiting.value = waiting.value.filter((one) => one.id !== photo.id)
  }

  /** Undefined when all went well, else what the officer reads. */
  const send = (photo: WaitingPhoto, byHand: boolean) => inTurn(photo.record, () => sendNow(photo, byHand))
  async function sendNow(photo: WaitingPhoto, byHand: boolean): Promise<string | undefined> {
    const sent = await uploadPhoto(photo)
    if ('problem' in sent) return sent.problem
    // Another record may have come into view meanwhile, or none: the photo waits until its own is back.
    if (closed || photo.record !== record()) return undefined
    const problem = await arrived(sent, photo, byHand)
    if (problem) return problem
    await drop(photo)
    return undefined
  }

  async function sendEach(byHand: boolean) {
    sending.value = true
    let asks = byHand
    try {
      // Who has said no to one isn't asked about the next.
      for (const photo of waiting.value) {
        const problem = await send(photo, asks)
        if (problem && asks) tipLong(problem)
        asks &&= !problem
      }
    } finally {
      sending.value = false
    }
  }

  /** Whoever asks while they are being sent waits for the same end. */
  const sendAll = (byHand = false) => (work ??= sendEach(byHand).finally(() => (work = undefined)))

  async function forget(photo: WaitingPhoto) {
    await work
    await drop(photo)
  }

  /** One that the file service never takes must not hold up its record for ever. */
  async function decide(photo: WaitingPhoto) {
    const choice = await pick({
      cancel: '取消',
      options: [
        { text: '重新上传', value: () => sendAll(true) },
        { text: '删除', value: () => forget(photo) },
      ],
    })
    await choice?.()
  }

  /** Sends a new one; what becomes of it if that fails, the officer is told, with the word for it. */
  async function add(photo: Omit<NewPhoto, 'record'>, word: '照片' | '文件') {
    const kept = await addWaitingPhoto({ ...photo, record: record() })
    const problem = await send(kept, true)
    if (!problem) return
    if (kept.record === record()) waiting.value = [...waiting.value, kept]
    const fate =
      kept.id > 0 ? `${word}已保存在手机上，稍后自动上传` : `手机无法保存${word}，上传完成前请不要退出应用`
    tipLong(`${problem}，${fate}`)
  }

  let hide = () => {}
  watch(
    record,
    async (name) => {
      hide()
      hide = markAsShown(name)
      waiting.value = []
      const kept = await inTurn(name, () => waitingPhotos((one) => one === name))
      if (name !== record()) return
      waiting.value = kept
      sendAll()
    },
    { immediate: true },
  )
  const sendOnline = () => void sendAll()
  const timer = setInterval(() => waiting.value.length && sendAll(), AGAIN)
  addEventListener('online', sendOnline)
  onBeforeUnmount(() => {
    closed = true
    hide()
    clearInterval(timer)
    removeEventListener('online', sendOnline)
  })

  /** Before a form is saved: false while something can't be sent, which the officer is told. */
  async function allSent(unit: string) {
    if (waiting.value.length) await withLoading(sendAll())
    if (waiting.value.length) tip(`还有${waiting.value.length}${unit}未上传，请检查网络后重试`)
    return !waiting.value.length
  }

  return { waiting, sending, add, decide, allSent, forget }
}
