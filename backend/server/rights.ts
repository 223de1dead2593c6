import type { Account } from '../areas/accounts'
import { forbid, refuse } from './answer'

/** The record, if it is the officer's own; ends the operation otherwise. */
export function own<T extends { userId: string }>(
  record: T | undefined,
  user: Account,
  missing = '记录不存在',
): T {
  if (!record) refuse(missing)
  return record.userId === user.id ? record : forbid()
}

/** The record, if it belongs to the officer's unit; ends the operation otherwise. */
export function ofUnit<T extends { unitId: string }>(
  record: T | undefined,
  user: Account,
  missing = '记录不存在',
): T {
  if (!record) refuse(missing)
  return record.unitId === user.unitId ? record : forbid()
}
