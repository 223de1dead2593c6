import type { Role } from '@/api/user'

/**
 * An "auditing" account waits for approval, a "refused" one was not approved, and a "pcOnly" one may not use the
 * app.
 */
type AccountState = 'active' | 'auditing' | 'refused' | 'pcOnly'

export interface Account {
  id: string
  name: string
  loginName: string
  mobile: string
  email?: string
  phone?: string
  photo?: string
  sign?: string
  fontSize?: number
  /** Salt and hash; empty while no password is set. Never the password itself. */
  passwordHash: string
  unitId: string
  departmentId: string
  postIds: string[]
  roles: Role[]
  lawNumber: string
  businessSpeciality: string
  hideUntilNextWeek?: string
  state: AccountState
  /** Why the account was refused. */
  reason?: string
  /** Stored paths of the pictures that support an application, joined by ",". */
  reviewData?: string
}
