import type { Checklist } from '@/api/checklist'
import { correctionApi } from '@/api/inspection/notices'
import { ok } from '@/api/operation'
import { unlawfulActApi } from '@/api/unlawfulAct'
import { partyName } from '@/rules/checkObject'
import { findingsInSentence, partyNameIn } from '@/rules/inspectionSentences'
import { storageTool } from '@/utils/storageTool'

/** What the written content and result of an inspection are about, as this phone last saw it. */
const KEY = 'writtenFindings'
interface Written {
  checklistId: string
  found: string
  party: string
  /** Those that it saw; a colleague may have written others since. */
  words: string
}
type Check = Pick<Checklist, 'checklistId' | 'inspDesc' | 'inspResult' | 'inspObject'>
/** Without blanks, which a back end may take off. */
const wordsOf = ({ inspDesc, inspResult }: Pick<Check, 'inspDesc' | 'inspResult'>) =>
  (inspDesc + inspResult).replace(/\s/g, '')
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
export async function loadFindings(checklistId: string): Promise<Found[] | undefined> {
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
export function rememberWrittenFindings(check: Check, found: Found[] | undefined) {
  const { checklistId } = check
  const about = { checklistId, party: partyOf(check), words: wordsOf(check) }
  if (found) storageTool.data.set(KEY, { ...about, found: idsOf(found) } satisfies Written)
}

/** An act by its official name; an officer's own words are none. */
async function isAct(line: string) {
  const name = line.split('：').at(-1)!
  const reply = await unlawfulActApi.link({ searchKey: name })
  return ok(reply) && reply.data.some(({ label }) => label === name)
}

/** More or less was found since, or the party was put right, so that the words don't fit any more. */
export async function isWrittenResultOutdated(check: Check, now = loadFindings(check.checklistId)) {
  const found = await now
  if (!found) return false
  const party = partyOf(check)
  const written = storageTool.data.get<Written>(KEY)
  if (written?.checklistId === check.checklistId && written.words === wordsOf(check))
    return idsOf(found) !== written.found || written.party !== party

  // Of words that this phone hasn't seen it knows only what they name.
  const named = partyNameIn(check.inspDesc)
  if (named && !named.includes(party) && !party.includes(named)) return true
  const unnamed = found.filter(({ name }) => !check.inspResult.includes(name))
  const lines = findingsInSentence(check.inspResult)
  if (!lines) return !!unnamed.length
  const others = lines.filter((line) => !found.some(({ name }) => line.includes(name)))
  // An officer may have put a finding in words of his own.
  return unnamed.length > others.length || (await Promise.all(others.map(isAct))).includes(true)
}
