import type { Checklist } from '@/api/checklist'
import { correctionApi } from '@/api/inspection/notices'
import { ok } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'

/** What the written result of an inspection is about, as this phone last saw it. */
const KEY = 'writtenFindings'
interface Written {
  checklistId: string
  found: string
}

interface Found {
  id: string
  name: string
}
const idsOf = (found: Found[]) =>
  found
    .map((one) => one.id)
    .sort()
    .join()

/** All that was found illegal by now; undefined when that can't be had. */
export async function foundNow(checklistId: string): Promise<Found[] | undefined> {
  const reply = await correctionApi.getIllegalList({ checklistId })
  if (!ok(reply)) return undefined
  const { inspRecordIllegalList, inspProductRecordIllegalList } = reply.data
  return [...inspRecordIllegalList, ...inspProductRecordIllegalList].flatMap((group) =>
    group.illegalList.map(({ productRecordId, recordId = '', thirdCategoryName: name }) => ({
      id: productRecordId || recordId,
      name,
    })),
  )
}

/** The officer has put into words what was found when he wrote them. */
export function noteFindings(checklistId: string, found: Found[] | undefined) {
  if (found) storageTool.data.set(KEY, { checklistId, found: idsOf(found) } satisfies Written)
}

/** More or less was found since, so that the words don't fit any more. */
export async function foundOtherwise(
  { checklistId, inspResult }: Pick<Checklist, 'checklistId' | 'inspResult'>,
  now = foundNow(checklistId),
) {
  const found = await now
  if (!found) return false
  const written = storageTool.data.get<Written>(KEY)
  if (written?.checklistId === checklistId) return idsOf(found) !== written.found
  // Of a colleague's words this phone knows only what they name.
  return found.some(({ name }) => !inspResult.includes(name))
}
