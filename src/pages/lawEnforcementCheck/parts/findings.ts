import { correctionApi } from '@/api/inspection/notices'
import { ok } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'

/** What the written result of an inspection is about, as this phone last saw it. */
const KEY = 'writtenFindings'
interface Written {
  checklistId: string
  found: string
}

async function foundIn(checklistId: string) {
  const reply = await correctionApi.getIllegalList({ checklistId })
  if (!ok(reply)) return undefined
  const { inspRecordIllegalList, inspProductRecordIllegalList } = reply.data
  return [...inspRecordIllegalList, ...inspProductRecordIllegalList]
    .flatMap((group) => group.illegalList.map((one) => one.productRecordId || one.recordId))
    .sort()
    .join()
}

/** The officer has just put into words what was found. */
export async function noteFindings(checklistId: string) {
  const found = await foundIn(checklistId)
  if (found !== undefined) storageTool.data.set(KEY, { checklistId, found } satisfies Written)
}

/** More or less was found since, so that the words don't fit any more. */
export async function foundOtherwise(checklistId: string) {
  const written = storageTool.data.get<Written>(KEY)
  if (written?.checklistId !== checklistId) return false
  const found = await foundIn(checklistId)
  return found !== undefined && found !== written.found
}
