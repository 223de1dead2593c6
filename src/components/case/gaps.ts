import type { CaseAct } from '@/api/case/investigation'
import { ok } from '@/api/operation'
import { saveActsInCase } from '@/components/choose/acts'
import { pickOnMap } from '@/components/place/pickOnMap'
import { currentInvestigation } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'

/**
 * A gap for the acts that the party is suspected of. After the document is saved, the acts chosen here are written
 * into its case, which keeps those that a colleague has added meanwhile.
 */
export function suspectedActs() {
  const { lawTypeCode = '', gpId = '', ehaviorList = [] } = currentInvestigation() ?? {}
  /** What the officer chose last. While this is empty, the page begins with the acts of the case. */
  let chosen: CaseAct[] = []
  /** The acts that the case has, as far as this officer knows. */
  let actsInCase = ehaviorList

  async function saveInCase(acts: CaseAct[]) {
    const reply = await saveActsInCase({ gpId, lawTypeCode }, acts, actsInCase)
    if (ok(reply)) actsInCase = acts
    else tipFailure(reply, '违法行为未能写入案件')
    return ok(reply)
  }

  return {
    label: '违法行为',
    async choose() {
      const acts = await choose('pages/comPages/checkUnlawful/index', { lawTypeCode, gpId }, chosen)
      if (!acts) return
      chosen = acts
      return { text: acts.map((act) => act.lawEhaviorName).join(','), afterSave: () => saveInCase(acts) }
    },
  }
}

/** `why` says why the app asks for the officer's position; he reads it if he has refused that for good. */
export async function choosePlaceOnMap(why: string) {
  const place = await pickOnMap(why)
  return place && { text: place.addressAll }
}

export const placeGap = (label: string) => ({
  label,
  choose: () => choosePlaceOnMap('开启定位，帮助您更精准的定位当前位置。'),
})
