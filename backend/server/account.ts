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
  /** His telephone at the office. */
  phone?: string
  photo?: string
  /** The address of the picture of the officer's signature. */
  sign?: string
  /** The size of the letters in which he reads laws. Other pages don't follow it. */
  fontSize?: number
  /** Salt and hash; empty while no password is set. Never the password itself. */
  passwordHash: string
  unitId: string
  departmentId: string
  postIds: string[]
  roles: Role[]
  /** The number of the officer's law enforcement certificate. */
  lawNumber: string
  /** Codes of law types, joined by ",". */
  businessSpeciality: string
  /** When the officer last chose not to be asked for his certificate number and signature for a week. */
  hideUntilNextWeek?: string
  state: AccountState
  /** Why the account was refused. */
  reason?: string
  /** The addresses for downloading the pictures that support an application, joined by ",". */
  reviewData?: string
}
