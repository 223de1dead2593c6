/**
 * Who may do what. Whenever an operation gets an id from outside, it checks the officer's right to the record here:
 * `require…` answers the record, and `refuseUnless…` answers nothing. Both end the operation if he has no right to
 * it. `rights.test.ts` tries every operation as a stranger.
 */
import { hasRole, roles } from '../areas/accounts'
import type { Account } from './account'
import { liesIn } from '../areas/area'
import { units } from '../areas/units'
import { forbid, refuse } from './answer'

const MISSING = '记录不存在'

/** The officer's own record. `by` are the fields that name whose it is; one of them is enough. */
export function requireOwn<T extends { userId?: string }>(
  record: T | undefined,
  user: Account,
  missing?: string,
): T
export function requireOwn<T>(record: T | undefined, user: Account, missing: string, ...by: (keyof T)[]): T
export function requireOwn<T>(
  record: T | undefined,
  user: Account,
  missing = MISSING,
  ...by: (keyof T)[]
): T {
  if (!record) refuse(missing)
  const fields = by.length ? by : ['userId' as keyof T]
  return fields.some((field) => record[field] === user.id) ? record : forbid()
}

/** A record of the officer's unit. */
export function requireSameUnit<T extends { unitId: string }>(
  record: T | undefined,
  user: Account,
  missing = MISSING,
): T {
  if (!record) refuse(missing)
  return record.unitId === user.unitId ? record : forbid()
}

/** The same to be changed: who only tries the app out changes what he made himself. */
export function requireSameUnitToChange<T extends { unitId: string; createById: string }>(
  record: T | undefined,
  user: Account,
  missing?: string,
): T {
  const held = requireSameUnit(record, user, missing)
  return hasRole(user, roles.review.enName) ? requireOwn(held, user, MISSING, 'createById') : held
}

/** A record of the officer's unit, or one that sends him out though he serves another. */
export function requireSameUnitOrSent<T extends { unitId: string }>(
  record: T | undefined,
  officerIds: string[],
  user: Account,
  missing?: string,
): T {
  return record && officerIds.includes(user.id) ? record : requireSameUnit(record, user, missing)
}

/** What lies somewhere is the business of the units for that area, and of the unit that entered it. */
interface Placed {
  area: string
  unitId?: string
}

export function looksAfter({ area, unitId }: Placed, user: Account) {
  return unitId === user.unitId || liesIn(area, units.get(user.unitId)!.area)
}

/** His own unit and those for areas within its area: whose figures he sees. */
export const unitsLookedAfter = (user: Account) =>
  new Set(units.filter(({ id, area }) => looksAfter({ unitId: id, area }, user)).map((unit) => unit.id))

/** A record that the officer's unit looks after. */
export function requireLookedAfter<T extends Placed>(
  record: T | undefined,
  user: Account,
  missing = MISSING,
): T {
  if (!record) refuse(missing)
  return looksAfter(record, user) ? record : forbid()
}

/** A case: its unit reads it and all that belongs to it; its officers, and who began it, change that. */
interface Handled {
  unitId: string
  createById: string
  officers: readonly { userId: string }[]
}

export function mayChange({ unitId, createById, officers }: Handled, user: Account) {
  return (
    unitId === user.unitId &&
    (createById === user.id || officers.some((officer) => officer.userId === user.id))
  )
}

export function refuseUnlessMayChange(held: Handled, user: Account) {
  if (!mayChange(held, user)) forbid()
}

/** Who made a record may delete it, and so may who made what it belongs to. */
export function mayDelete(user: Account, ...made: { createById: string }[]) {
  return made.some((one) => one.createById === user.id)
}

export function refuseUnlessMayDelete(user: Account, ...made: { createById: string }[]) {
  if (!mayDelete(user, ...made)) refuse('您没有权限删除', 'A0420')
}

/** Who only tries the app out checks no shops, and puts nobody on the unit's lists. */
export const mayActForUnit = (user: Account) => !hasRole(user, roles.review.enName)
export function refuseUnlessMayActForUnit(user: Account) {
  if (!mayActForUnit(user)) forbid()
}
