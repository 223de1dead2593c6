import type { Checklist } from '@/api/checklist'
import { correctionApi } from '@/api/inspection/notices'
import { ok } from '@/api/operation'
import { unlawfulActApi } from '@/api/unlawfulAct'
import { partyName } from '@/rules/checkObject'
import { findingsInSentence, partyNameIn } from '@/rules/inspectionSentences'
import { storageTool } from '@/utils/storageTool'

/**
 * When an officer saves the written content and result of an inspection, the phone notes under this key which party
 * and which findings they describe. It keeps only the latest note.
 */
const KEY = 'writtenFindings'
interface WrittenFindings {
  checklistId: string
  /** The ids of the findings. */
  found: string
  party: string
  /** The content and result as they were saved. If a colleague has written others since, this note says nothing. */
  words: string
}
type WrittenCheck = Pick<Checklist, 'checklistId' | 'inspDesc' | 'inspResult' | 'inspObject'>

/** The written content and result, without blanks, because a back end may take some off. */
const writtenWords = ({ inspDesc, inspResult }: WrittenCheck) => (inspDesc + inspResult).replace(/\s/g, '')
/** The party by its name: its id stays the same when its name is put right, but the written words then don't fit. */
const nameOfParty = ({ inspObject }: WrittenCheck) => (inspObject ? partyName(inspObject) : '')

interface Finding {
  id: string
  name: string
}
const joinedIds = (findings: Finding[]) =>
  findings
    .map((finding) => finding.id)
    .sort()
    .join()

/** All that the inspection has found illegal by now; undefined if the back end doesn't answer. */
export async function loadFindings(checklistId: string): Promise<Finding[] | undefined> {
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

export function rememberWrittenFindings(check: WrittenCheck, findings: Finding[] | undefined) {
  if (!findings) return
  const written: WrittenFindings = {
    checklistId: check.checklistId,
    party: nameOfParty(check),
    words: writtenWords(check),
    found: joinedIds(findings),
  }
  storageTool.data.set(KEY, written)
}

/** Whether a line of the result names an illegal act of the registry, and isn't in an officer's own words. */
async function isRegisteredAct(line: string) {
  // A finding about a product begins with the product's name and a colon.
  const name = line.split('：').at(-1)!
  const reply = await unlawfulActApi.link({ searchKey: name })
  return ok(reply) && reply.data.some(({ label }) => label === name)
}

/**
 * Whether the written content and result no longer fit the inspection, because its findings or the name of its party
 * have changed since. `loading`: the findings, if the caller has asked for them already.
 */
export async function isWrittenResultOutdated(
  check: WrittenCheck,
  loading = loadFindings(check.checklistId),
) {
  const findings = await loading
  if (!findings) return false
  const party = nameOfParty(check)
  const written = storageTool.data.get<WrittenFindings>(KEY)
  if (written?.checklistId === check.checklistId && written.words === writtenWords(check))
    return joinedIds(findings) !== written.found || written.party !== party

  // The phone has no note about these words, for example because they were saved on another one. So only the names in
  // them can be compared.
  const writtenParty = partyNameIn(check.inspDesc)
  if (writtenParty && !writtenParty.includes(party) && !party.includes(writtenParty)) return true
  const missingFindings = findings.filter(({ name }) => !check.inspResult.includes(name))
  const lines = findingsInSentence(check.inspResult)
  // An officer has written the result himself, so it can only be checked that it names each finding.
  if (lines === undefined) return missingFindings.length > 0
  const otherLines = lines.filter((line) => !findings.some(({ name }) => line.includes(name)))
  // Each of the other lines may be a missing finding in an officer's own words.
  if (missingFindings.length > otherLines.length) return true
  // An act of the registry that isn't among the findings was found once, and is no longer.
  const areRegisteredActs = await Promise.all(otherLines.map(isRegisteredAct))
  return areRegisteredActs.includes(true)
}
