import { checklistApi } from '@/api/checklist'
import { ok } from '@/api/operation'
import { onResume } from '@/platform/app'
import { inspectionNumberText } from '@/rules/caseNumber'
import { openPage, switchTab } from '@/stack'
import { HOME } from '@/stack/pageTable'
import { hasAgreedToLose } from './givenUp'
import { sendAnswers, waitingAnswers } from './itemAnswers'
import { readRecordKey, waitingItemPhotos, sendItemPhotos } from './itemPhotos'
import { isSignedIn, onSignIn } from './session'

/**
 * Sends the answers and photos of inspections on site that still wait on the phone, except photos of an item whose page
 * is open. With `byHand` the officer does it himself, so he may be asked whether he agrees to lose signatures, until he
 * declines. Resolves to whether he may still be asked: never without `byHand`.
 */
export async function sendUnsentChecks(byHand = false) {
  if (!isSignedIn()) return false
  const mayStillAsk = await sendAnswers(byHand)
  return sendItemPhotos(byHand && mayStillAsk)
}

export async function unsentCounts(checklistId: string) {
  const answers = waitingAnswers().filter((answer) => answer.checklistId === checklistId)
  const photos = await waitingItemPhotos(checklistId)
  return { answers: answers.length, photos: photos.length }
}

async function unsentChecklistIds() {
  const ofAnswers = waitingAnswers().map((answer) => answer.checklistId)
  const photos = await waitingItemPhotos()
  const ofPhotos = photos.map((photo) => readRecordKey(photo.record).checklistId)
  return new Set([...ofAnswers, ...ofPhotos])
}

/** Shows the officer a question over whatever page is open. */
type Ask = (question: { title: string; message: string; cancel: string; confirm: string }) => Promise<boolean>

/** The officer is asked once about each signature, until the app starts again. */
const signaturesAskedAbout = new Set<string>()

/**
 * While a phone has no network, the party may sign the record of the inspection on a colleague's phone. The
 * back end then refuses the answers and photos of this phone, until the officer agrees to lose the signature.
 * So he is told, and can open the inspection to decide.
 */
async function askAboutSignedChecks(ask: Ask) {
  for (const checklistId of await unsentChecklistIds()) {
    const reply = await checklistApi.detail({ checklistId })
    if (!ok(reply)) continue
    const { sign, caseno } = reply.data
    if (!sign || hasAgreedToLose(sign) || signaturesAskedAbout.has(sign)) continue
    signaturesAskedAbout.add(sign)
    const { answers, photos } = await unsentCounts(checklistId)
    const wantsToOpen = await ask({
      title: `${inspectionNumberText(caseno)}已由当事人签字`,
      message: `您手机上还有${answers + photos}项现场检查内容未上传，检查记录表中没有这些内容。`,
      cancel: '稍后处理',
      confirm: '去处理',
    })
    if (!wantsToOpen) continue
    // The app has only one current inspection, so all pages of another one are closed first. Drafts keep their
    // texts.
    switchTab(HOME)
    openPage('pages/lawEnforcementCheck/checkRecord', { id: checklistId })
    return
  }
}

/** With a weak signal the phone calls itself online all the time, so no event says when sending works again. */
const RETRY_INTERVAL = 60_000

/** Sends waiting answers and photos now, at intervals, and whenever the network, the app or the officer comes back. */
export function keepChecksSent(ask: Ask) {
  let asking: Promise<void> | undefined
  async function send() {
    await sendUnsentChecks()
    asking ??= askAboutSignedChecks(ask).finally(() => (asking = undefined))
  }
  send()
  addEventListener('online', send)
  onResume(send)
  onSignIn(send)
  setInterval(() => {
    if (navigator.onLine) send()
  }, RETRY_INTERVAL)
}
