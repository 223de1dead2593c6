import { checklistApi } from '@/api/checklist'
import { ok, SIGNED_SINCE, type Reply, type SignatureSeen } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'
import { withoutLoading } from '@/utils/tipTool'
import { checkInHand } from './openCheck'
import { currentUser } from './session'

/**
 * While an officer has an inspection open, the party may sign its record on a colleague's phone. So each
 * change says which signature he has agreed to lose, and the back end refuses to remove any other.
 */
const key = () => `agreedSignatures/${currentUser()?.id ?? ''}`
const agreed = () => new Map(storageTool.data.get<[checklistId: string, signature: string][]>(key()))
const MOST = 20

/** What he agreed to holds for what waits on the phone, too, when the app has ended in between. */
export const agreedSignature = (checklistId = '') => agreed().get(checklistId) ?? ''

export const agreeToLose = (checklistId: string, signature: string) =>
  storageTool.data.set(key(), [...agreed().set(checklistId, signature)].slice(-MOST))

/** Whether he gives a signature up; missing while he isn't there to be asked. */
export type Asks = (signature: string) => Promise<boolean>

/** For what is sent in one go: who has refused isn't asked again. */
export function untilRefused(asks?: Asks): Asks | undefined {
  let refused = false
  return asks && (async (signature) => !refused && !(refused = !(await asks(signature))))
}

/** Asks him about the signature that stands there by now, if it is the inspection before him; else no answer. */
export async function meetSignature(checklistId: string, asks?: Asks) {
  const isInHand = checklistId === checkInHand()?.checklistId
  const reply = asks && isInHand && (await checklistApi.detail({ checklistId }))
  if (!reply || !ok(reply)) return undefined
  const { sign } = reply.data
  const agrees = await withoutLoading(() => asks(sign))
  if (agrees) agreeToLose(checklistId, sign)
  return agrees
}

/** Sends a change again if the officer agrees to lose a signature of which he didn't know. */
export async function sendKnowingly<A>(
  send: () => Promise<Reply<A>>,
  meet: () => Promise<boolean | undefined>,
): Promise<Reply<A>> {
  const reply = await send()
  if (reply.code !== SIGNED_SINCE) return reply
  const agrees = await meet()
  // Who was asked knows why nothing has changed.
  return agrees ? send() : { ...reply, ...(agrees === false && { told: true }) }
}

/** Changes an inspection. */
export const changeKnowingly = <Q extends SignatureSeen, A>(
  change: (params: Q) => Promise<Reply<A>>,
  params: Q,
  checklistId = '',
  asks?: Asks,
) =>
  sendKnowingly(
    () => change({ ...params, signatureSeen: agreedSignature(checklistId) }),
    () => meetSignature(checklistId, asks),
  )
