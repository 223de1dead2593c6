import type { Account } from './accounts'

/**
 * Who applies for an account has no login yet. Whoever has just shown who he is may complete his
 * application for a while, on the phone on which he did.
 */
const proved = new Map<string, { deviceCode: string; at: number }>()
const PROVED_FOR = 60 * 60_000

/** Where the pictures of applications are stored. */
export const APPLICATIONS = 'system-server/registAudit'

export function letApply({ id }: Account, deviceCode: string) {
  proved.set(id, { deviceCode, at: Date.now() })
}

/** Without an id: for any account at all. */
export function mayApply(deviceCode: string, id?: string) {
  if (!deviceCode) return false
  return [...proved].some(
    ([whose, proof]) =>
      (id === undefined || whose === id) &&
      proof.deviceCode === deviceCode &&
      Date.now() - proof.at < PROVED_FOR,
  )
}
