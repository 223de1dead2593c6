import { onsitePunishApi, type OnsitePunish } from '@/api/onsitePunish'
import { useRecord } from '@/components/useLoads'

/** The case whose item is on the screen. */
export const useOnsiteCase = (id: string, came?: (record: OnsitePunish) => unknown) =>
  useRecord(() => onsitePunishApi.detail({ id }), came)
