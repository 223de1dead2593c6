import { onsitePunishApi, type OnsitePunish } from '@/api/onsitePunish'
import { useRecord } from '@/components/useLoads'

/** Loads the case whose item is on the screen; `onLoaded` runs when it is here. */
export const useOnsiteCase = (id: string, onLoaded?: (record: OnsitePunish) => unknown) =>
  useRecord(() => onsitePunishApi.detail({ id }), onLoaded)
