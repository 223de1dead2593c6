import { signatureMark } from '@/rules/signatureMark'
import { storageTool } from '@/utils/storageTool'

/**
 * While an officer has a paper open, its party may sign it on a colleague's phone. So each request but an upload
 * says which signatures he has agreed to lose, and the back end refuses to remove any other.
 */

const KEY = 'signaturesGivenUp'
/** The phone keeps at most this many marks of signatures, and forgets older ones. */
const MOST_MARKS = 20

/**
 * The marks of the signatures that the officer has agreed to lose. The phone keeps them, because answers and
 * photos that wait for a network may be sent only after a new start of the app.
 */
export const givenUpSignatures = () => storageTool.data.get<string[]>(KEY) ?? []

/** A signature is named by the address of its picture. */
export const hasAgreedToLose = (signature: string) => givenUpSignatures().includes(signatureMark(signature))

export function giveUpSignatures(signatures: string[]) {
  const marks = signatures.filter(Boolean).map(signatureMark)
  const earlierMarks = givenUpSignatures().filter((one) => !marks.includes(one))
  storageTool.data.set(KEY, [...earlierMarks, ...marks].slice(-MOST_MARKS))
}
