import { onResume } from '@/platform/app'
import { sendAnswers, waitingAnswers } from './itemAnswers'
import { photosLeft, sendLeftPhotos } from './itemPhotos'
import { isSignedIn } from './session'

/** What an officer answered and photographed on site without a network; it goes wherever he is by then. */
export async function sendUnsentChecks(byHand = false) {
  if (!isSignedIn()) return false
  // Who has declined isn't asked again.
  return sendLeftPhotos((await sendAnswers(byHand)) && byHand)
}

/** How much of an inspection is still on this phone only. */
export async function unsentOf(checklistId: string) {
  const answers = waitingAnswers().filter((one) => one.checklistId === checklistId).length
  return { answers, photos: (await photosLeft(checklistId)).length }
}

const AGAIN = 300_000

export function keepChecksSent() {
  sendUnsentChecks()
  addEventListener('online', () => sendUnsentChecks())
  onResume(() => sendUnsentChecks())
  setInterval(() => navigator.onLine && sendUnsentChecks(), AGAIN)
}
