import { AsyncLocalStorage } from 'node:async_hooks'
import { SIGNED_SINCE } from '@/api/operation'
import { signatureMark } from '@/rules/signatureMark'
import { refuse } from './answer'

/**
 * The marks (`signatureMark`) of the signatures that the officer has agreed to lose by his change, as the running
 * request names them. Undefined for other apps, which don't name any: their changes are never refused for a signature.
 */
export const givenUpSignatures = new AsyncLocalStorage<string[] | undefined>()

/**
 * Refuses a change that removes a signature, unless the officer has agreed to lose it. A signature that is replaced
 * by another isn't lost.
 */
export function refuseUnlessMayLoseSignatures<T>(fields: (keyof T)[], before: T, after: T) {
  const givenUp = givenUpSignatures.getStore()
  if (!givenUp) return
  const removedSignatures = fields
    .filter((field) => before[field] && !after[field])
    .map((field) => String(before[field]))
  const notGivenUp = removedSignatures.filter((signature) => !givenUp.includes(signatureMark(signature)))
  if (notGivenUp.length) refuse('当事人已签字，请核对后再修改', SIGNED_SINCE, { signatures: notGivenUp })
}
