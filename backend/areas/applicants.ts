import type { Account } from './accounts'

/**
 * By account, the phone on which its applicant proved who he is. He has no login yet, so for an hour this
 * phone may complete his application without one.
 */
const provenApplicants = new Map<string, { deviceCode: string; provenAt: number }>()
const PROOF_LASTS = 60 * 60_000

/** The folder for the pictures of applications. */
export const APPLICATIONS_FOLDER = 'system-server/registAudit'

/** Lets the applicant complete his application on this phone, for an hour from now. */
export function letCompleteApplication({ id }: Account, deviceCode: string) {
  provenApplicants.set(id, { deviceCode, provenAt: Date.now() })
}

/** Whether this phone may complete the application for an account; without an id, for any account at all. */
export function mayCompleteApplication(deviceCode: string, id?: string) {
  if (!deviceCode) return false
  return [...provenApplicants].some(
    ([accountId, proof]) =>
      (id === undefined || accountId === id) &&
      proof.deviceCode === deviceCode &&
      Date.now() - proof.provenAt < PROOF_LASTS,
  )
}
