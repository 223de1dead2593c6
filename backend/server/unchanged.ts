import { SIGNED_SINCE } from '@/api/operation'
import { accounts } from '../areas/accounts'
import type { Account } from './account'
import { refuse } from './answer'

/**
 * Refuses a save that would undo a colleague's without a word. `seen` is the record's `updateTime` as the
 * officer read it; an app that doesn't send it back isn't asked.
 */
export function refuseIfChanged(
  record: { updateTime: string; updateById: string } | undefined,
  seen: string | undefined,
  user: Account,
  /** What he does now. */
  then = '请重新打开后再改',
) {
  if (!record || seen === undefined || seen === record.updateTime || user.id === record.updateById) return
  refuse(`${accounts.get(record.updateById)?.name ?? '他人'}已修改此内容，${then}`)
}

/** Refuses a change that removes a signature of which its sender doesn't know; an app that doesn't say isn't asked. */
export function knowingly<T>(
  signature: () => string | undefined,
  seen: string | undefined,
  change: () => T,
): T {
  const before = signature()
  const result = change()
  if (before && seen !== undefined && seen !== before && signature() !== before)
    refuse('当事人已签字，请核对后再修改', SIGNED_SINCE)
  return result
}
