import { onsitePunishApi, type OnsitePunish } from '@/api/onsitePunish'
import { useRecord } from '@/components/useLoads'

/** Loads the case for a page that shows one part of it. */
export const useOnsiteCase = (id: string, onLoaded?: (record: OnsitePunish) => unknown) =>
  useRecord(() => onsitePunishApi.detail({ id }), onLoaded)
