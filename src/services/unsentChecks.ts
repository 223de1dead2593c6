import { checklistApi } from '@/api/checklist'
import { ok } from '@/api/operation'
import { onResume } from '@/platform/app'
import { inspectionNumberText } from '@/rules/caseNumber'
import { openPage, switchTab } from '@/stack'
import { HOME } from '@/stack/pageTable'
import { isGivenUp } from './givenUp'
import { sendAnswers, waitingAnswers } from './itemAnswers'
import { checklistOf, waitingItemPhotos, sendItemPhotos } from './itemPhotos'
import { isSignedIn } from './session'

/** What an officer answered and photographed on site without a network; it goes wherever he is by then. */
export async function sendUnsentChecks(byHand = false) {
  if (!isSignedIn()) return false
  // Who has declined isn't asked again.
  return sendItemPhotos((await sendAnswers(byHand)) && byHand)
}

/** How much of an inspection is still on this phone only. */
export async function unsentCounts(checklistId: string) {
  const answers = waitingAnswers().filter((one) => one.checklistId === checklistId).length
  return { answers, photos: (await waitingItemPhotos(checklistId)).length }
}

/** The inspections of which something is still on this phone only. */
async function unsentChecklists() {
  const ofAnswers = waitingAnswers().map((answer) => answer.checklistId)
  const ofPhotos = (await waitingItemPhotos()).map((photo) => checklistOf(photo.record))
  return new Set([...ofAnswers, ...ofPhotos])
}

/** Asks the officer over whatever page is open. */
type Ask = (question: { title: string; message: string; cancel: string; confirm: string }) => Promise<boolean>

/** Since the app was started. */
const signaturesAskedAbout = new Set<string>()

/**
 * While a phone has no network, the party may sign the record of the inspection on a colleague's phone. The back
 * end then refuses what this phone still has, until the officer agrees to lose the signature. Only he can decide
 * that, so he has to hear of it.
 */
async function askAboutSignedChecks(ask: Ask) {
  for (const checklistId of await unsentChecklists()) {
    const reply = await checklistApi.detail({ checklistId })
    if (!ok(reply)) continue
    const { sign, caseno } = reply.data
    if (!sign || isGivenUp(sign) || signaturesAskedAbout.has(sign)) continue
    signaturesAskedAbout.add(sign)
    const { answers, photos } = await unsentCounts(checklistId)
    const wantsToOpen = await ask({
      title: `${inspectionNumberText(caseno)}已由当事人签字`,
      message: `您手机上还有${answers + photos}项现场检查内容未上传，检查记录表中没有这些内容。`,
      cancel: '稍后处理',
      confirm: '去处理',
    })
    if (!wantsToOpen) continue
    // Only one inspection is in hand, so pages of another one can't stay open below. Drafts keep what was typed there.
    switchTab(HOME)
    openPage('pages/lawEnforcementCheck/checkRecord', { id: checklistId })
    return
  }
}

const AGAIN = 300_000

export function keepChecksSent(ask: Ask) {
  let asking: Promise<void> | undefined
  async function send() {
    await sendUnsentChecks()
    asking ??= askAboutSignedChecks(ask).finally(() => (asking = undefined))
  }
  send()
  addEventListener('online', send)
  onResume(send)
  setInterval(() => navigator.onLine && send(), AGAIN)
}
