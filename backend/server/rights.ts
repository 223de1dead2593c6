/**
 * Who may do what. Most operations that get an id from outside check the officer's right to the record here; those on
 * tasks and processes of approvals check it in `workflow/engine.ts`. `require…` answers the record, and `refuseUnless…`
 * answers nothing. Both end the operation if the officer has no right to the record. `rights.test.ts` tries every
 * operation as a stranger.
 */
import { hasRole, roles } from '../areas/accounts'
import type { Account } from './account'
import { liesIn } from '../areas/area'
import { units } from '../areas/units'
import { forbid, MAY_NOT_DELETE, refuse } from './answer'

/** What the officer reads if a record is missing. A caller that wants another text refuses before it comes here. */
const MISSING = '记录不存在'

export function requireOwn<T extends { userId?: string }>(record: T | undefined, user: Account): T
export function requireOwn<T>(record: T | undefined, user: Account, ownerField: keyof T): T
export function requireOwn<T>(record: T | undefined, user: Account, ownerField = 'userId' as keyof T): T {
  if (!record) refuse(MISSING)
  return record[ownerField] === user.id ? record : forbid()
}

export function requireSameUnit<T extends { unitId: string }>(record: T | undefined, user: Account): T {
  if (!record) refuse(MISSING)
  return record.unitId === user.unitId ? record : forbid()
}

/** A trial account may change only what it made itself. */
export function requireSameUnitToChange<T extends { unitId: string; createById: string }>(
  record: T | undefined,
  user: Account,
): T {
  const recordOfUnit = requireSameUnit(record, user)
  return isTrialAccount(user) ? requireOwn(recordOfUnit, user, 'createById') : recordOfUnit
}

/** `sentOfficerIds` are the officers whom a task or a work plan sends. */
export function requireSameUnitOrSent<T extends { unitId: string }>(
  record: T | undefined,
  sentOfficerIds: string[],
  user: Account,
): T {
  return record && sentOfficerIds.includes(user.id) ? record : requireSameUnit(record, user)
}

/** A record with a place, such as a shop. */
interface RecordWithArea {
  area: string
  /** The unit that entered it. */
  unitId?: string
}

/** Whether the officer's unit looks after a record: it entered the record, or the record lies in the unit's area. */
export function looksAfter({ area, unitId }: RecordWithArea, user: Account) {
  return unitId === user.unitId || liesIn(area, units.get(user.unitId)!.area)
}

/** The ids of the officer's own unit, and of all units within its area. He sees the figures of all of them. */
export const unitsLookedAfter = (user: Account) =>
  new Set(units.filter(({ id, area }) => looksAfter({ unitId: id, area }, user)).map((unit) => unit.id))

export function requireUnitLooksAfter<T extends RecordWithArea>(record: T | undefined, user: Account): T {
  if (!record) refuse(MISSING)
  return looksAfter(record, user) ? record : forbid()
}

/** A case or an inspection. Its whole unit may read it with all that belongs to it. */
interface RecordWithOfficers {
  unitId: string
  createById: string
  officers: readonly { userId: string }[]
}

export function mayChange({ unitId, createById, officers }: RecordWithOfficers, user: Account) {
  return (
    unitId === user.unitId &&
    (createById === user.id || officers.some((officer) => officer.userId === user.id))
  )
}

/** The `showUpdate` of an answer. 1: the officer may change the record. 2: he may only read it. */
export const showUpdateFor = (record: RecordWithOfficers, user: Account) => (mayChange(record, user) ? 1 : 2)

export function refuseUnlessMayChange(record: RecordWithOfficers, user: Account) {
  if (!mayChange(record, user)) forbid()
}

/** The records are the one that is to be deleted, and those to which it belongs. */
export function mayDelete(user: Account, ...records: { createById: string }[]) {
  return records.some((one) => one.createById === user.id)
}

export function refuseUnlessMayDelete(user: Account, ...records: { createById: string }[]) {
  if (!mayDelete(user, ...records)) refuse('您没有权限删除', MAY_NOT_DELETE)
}

export const isTrialAccount = (user: Account) => hasRole(user, roles.trial.enName)

/**
 * Trial accounts can neither check shops nor read their checks, and can change neither the red and black lists nor
 * their rules.
 */
export function refuseTrialAccount(user: Account) {
  if (isTrialAccount(user)) forbid()
}
