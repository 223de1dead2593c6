import { signatureMark } from '@/rules/signatureMark'
import { storageTool } from '@/utils/storageTool'

/**
 * While an officer has a paper open, its party may sign it on a colleague's phone. So each request says which
 * signatures he has agreed to lose, and the back end refuses to remove any other.
 */
const KEY = 'signaturesGivenUp'
const MOST = 20

/** By their marks. It holds for what waits on the phone, too, when the app has ended in between. */
export const givenUpSignatures = () => storageTool.data.get<string[]>(KEY) ?? []

export const isGivenUp = (signature: string) => givenUpSignatures().includes(signatureMark(signature))

export function giveUpSignatures(signatures: string[]) {
  const marks = signatures.filter(Boolean).map(signatureMark)
  storageTool.data.set(
    KEY,
    [...givenUpSignatures().filter((one) => !marks.includes(one)), ...marks].slice(-MOST),
  )
}
