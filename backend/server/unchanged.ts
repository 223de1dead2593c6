import { accounts } from '../areas/accounts'
import type { Account } from './account'
import { refuse } from './answer'

/** The `timeWhenRead` of an officer who hasn't read the record: he is refused if the last change was a colleague's. */
export const NEVER_READ = ''

/**
 * Refuses to save over what a colleague has changed since the officer read the record. `timeWhenRead` is the
 * record's `updateTime` as the officer read it. An app that doesn't send it is never refused. A record only says who
 * changed it last: if that was the officer himself, a colleague's change before that isn't noticed.
 */
export function refuseIfChanged(
  record: { updateTime: string; updateById: string } | undefined,
  timeWhenRead: string | undefined,
  user: Account,
  /** What the officer has to do now. */
  advice = '请重新打开后再改',
) {
  if (!record || timeWhenRead === undefined) return
  if (timeWhenRead === record.updateTime || record.updateById === user.id) return
  refuse(`${accounts.get(record.updateById)?.name ?? '他人'}已修改此内容，${advice}`)
}
