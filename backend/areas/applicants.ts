import type { Account } from './accounts'

/**
 * By account, the phone on which its applicant proved who he is. He has no login yet, so for an hour this
 * phone may complete his application without one.
 */
const provenApplicants = new Map<string, { deviceCode: string; provenAt: number }>()
const PROOF_LASTS = 60 * 60_000

export const APPLICATIONS_FOLDER = 'system-server/registAudit'

export function letCompleteApplication({ id }: Account, deviceCode: string) {
  provenApplicants.set(id, { deviceCode, provenAt: Date.now() })
}

/** Without an id, the application for any account counts. */
export function mayCompleteApplication(deviceCode: string, id?: string) {
  if (!deviceCode) return false
  return [...provenApplicants].some(
    ([accountId, proof]) =>
      (id === undefined || accountId === id) &&
      proof.deviceCode === deviceCode &&
      Date.now() - proof.provenAt < PROOF_LASTS,
  )
}
