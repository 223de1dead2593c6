import { pickPlace } from '@/services/location'
import { investigation } from '@/services/openCase'
import { choose } from '@/stack'

/** Where the texts of gaps can be taken from. */

/** The acts that the party is suspected of. What is chosen from the list goes into the case too. */
async function chooseActs() {
  const held = investigation()
  const about = { lawTypeCode: held?.lawTypeCode ?? '', gpId: held?.gpId, save: 1 }
  const acts = await choose('pages/comPages/checkUnlawful/index', about)
  return acts?.map((act) => act.lawEhaviorName).join(',')
}

export const suspectedActs = { label: '违法行为', choose: chooseActs }

export const onMap = (label: string) => ({
  label,
  choose: async () => (await pickPlace('开启定位，帮助您更精准的定位当前位置。'))?.addressAll,
})
