import { AsyncLocalStorage } from 'node:async_hooks'
import { SIGNED_SINCE } from '@/api/operation'
import { signatureMark } from '@/rules/signatureMark'
import { refuse } from './answer'

/** The marks of the signatures that an officer has agreed to lose, as his request says; an app that doesn't isn't asked. */
export const givenUpSignatures = new AsyncLocalStorage<string[] | undefined>()

/** Refuses to remove a signature of which the officer doesn't know. One that takes another's place is no loss. */
export function refuseUnlessGivenUp<T>(fields: (keyof T)[], before: T, after: T) {
  const marks = givenUpSignatures.getStore()
  if (!marks) return
  const lost = fields.flatMap((field) => (before[field] && !after[field] ? String(before[field]) : []))
  const signatures = lost.filter((one) => !marks.includes(signatureMark(one)))
  if (signatures.length) refuse('当事人已签字，请核对后再修改', SIGNED_SINCE, { signatures })
}
