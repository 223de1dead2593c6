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
