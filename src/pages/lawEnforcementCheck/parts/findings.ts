import type { Checklist } from '@/api/checklist'
import { correctionApi } from '@/api/inspection/notices'
import { ok } from '@/api/operation'
import { partyName } from '@/rules/checkObject'
import { storageTool } from '@/utils/storageTool'

/** What the written content and result of an inspection are about, as this phone last saw it. */
const KEY = 'writtenFindings'
interface Written {
  checklistId: string
  found: string
  party?: string
}
type Check = Pick<Checklist, 'checklistId' | 'inspResult' | 'inspObject'>
/** The words name the party, which keeps its id when its name is put right. */
const partyOf = ({ inspObject }: Pick<Check, 'inspObject'>) => (inspObject ? partyName(inspObject) : '')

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

/** The officer has put into words who was inspected and what was found by then. */
export function noteFindings(check: Check, found: Found[] | undefined) {
  const { checklistId } = check
  if (found)
    storageTool.data.set(KEY, { checklistId, found: idsOf(found), party: partyOf(check) } satisfies Written)
}

/** More or less was found since, or the party was put right, so that the words don't fit any more. */
export async function foundOtherwise(check: Check, now = foundNow(check.checklistId)) {
  const found = await now
  if (!found) return false
  const written = storageTool.data.get<Written>(KEY)
  if (written?.checklistId === check.checklistId)
    return idsOf(found) !== written.found || (written.party ?? partyOf(check)) !== partyOf(check)
  // Of a colleague's words this phone knows only what they name.
  return found.some(({ name }) => !check.inspResult.includes(name))
}
