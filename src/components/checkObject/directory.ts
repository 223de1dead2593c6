import { checkObjectsApi, type CheckObjectDraft } from '@/api/checkObject'
import { ok, type Envelope } from '@/api/operation'
import { isUnit, partyCreditCode, partyName, responsiblePerson } from '@/rules/checkObject'
import { creatorWithoutDoubles } from '@/services/creation'
import { findListedOwner } from './cards'
import { emptyParty, objectOf, partyOf, type Party } from './party'

/** A person who gets a shop's code beside his own number is still the same; a shop with another code isn't. */
const keepsNumber = (before: Party, now: Party) =>
  partyCreditCode(before)
    ? partyCreditCode(before) === partyCreditCode(now)
    : !isUnit(now) && before.personIdcard === now.personIdcard

/** What the officer changed in the form. What he emptied of one party says nothing of another. */
function changesFor(entry: Party, before: Party, now: Party) {
  const isSame = entry.checkObjectsDirectoryId === before.checkObjectsDirectoryId
  return (Object.keys(now) as (keyof Party)[]).filter(
    (field) => now[field] !== before[field] && (now[field] || isSame),
  )
}

const only = (fields: (keyof Party)[], of: Party) =>
  Object.fromEntries(fields.map((field) => [field, of[field]])) as Partial<Party>

function changed(entry: Party, changes: (keyof Party)[], now: Party): CheckObjectDraft {
  const { checkObjectsDirectoryId } = entry
  const next: Party = { ...entry, ...only(changes, now), checkObjectsDirectoryId }
  next.supervisesTypeCode ||= now.supervisesTypeCode
  // The form knows the names of its own law types alone.
  const isNamed = next.supervisesTypeCode === now.supervisesTypeCode
  return { ...objectOf(next), supervisesTypeNames: isNamed ? now.supervisesTypeNames : undefined }
}

/**
 * Keeps parties in the directory, which holds each of them once for all records. It gets only what the officer
 * has changed: his record may be older than what a colleague has put right there since.
 */
export function directoryKeeper() {
  /** Of a known object the directory may say nothing more. */
  async function put(object: CheckObjectDraft) {
    const { data, ...reply } = await checkObjectsApi.save(object)
    const checkObjectsDirectoryId = data?.checkObjectsDirectoryId || object.checkObjectsDirectoryId
    return { ...reply, data: { ...data, checkObjectsDirectoryId } }
  }
  const begin = () =>
    creatorWithoutDoubles(put, ({ data: { checkObjectsDirectoryId } }) => ({ checkObjectsDirectoryId }))
  let create = begin()

  /**
   * Takes the party as its form was filled and as it stands there now; answers it as its record gets it. `save`
   * sends it once the officer has seen what his changes replace in the directory's own words.
   */
  return async (
    before: Party,
    now: Party,
    save: (theirs: Party, send: () => Promise<Envelope>) => Promise<boolean | undefined>,
  ): Promise<Envelope & { party?: Party }> => {
    const known = before.checkObjectsDirectoryId
    const isKind = isUnit(before) === isUnit(now)
    let id = isKind && keepsNumber(before, now) ? known : ''
    if (!id) {
      const owner = await findListedOwner({
        unitName: partyName(now),
        legalPerson: responsiblePerson(now),
        creditCode: partyCreditCode(now),
        identityCode: now.personIdcard,
      })
      if (!ok(owner)) return owner
      if (owner.data && isUnit(owner.data) === isUnit(now)) id = owner.data.checkObjectsDirectoryId
      else if (isKind && partyName(before) === partyName(now)) id = known
    }
    const found = id ? await checkObjectsApi.getById({ checkObjectsDirectoryId: id }) : undefined
    if (found && !ok(found)) return found
    const entry = found ? partyOf(found.data) : emptyParty
    const changes = changesFor(entry, before, now)
    // What the directory says of one party doesn't hold for another.
    const { creditLevel, litigantFilePath, supervisesId } = known && id !== known ? entry : now
    const party = { ...now, checkObjectsDirectoryId: id, creditLevel, litigantFilePath, supervisesId }
    let reply: Awaited<ReturnType<typeof put>> | undefined
    await save(
      found ? { ...now, ...only(changes, entry) } : now,
      async () => (reply = await (found ? put(changed(entry, changes, now)) : create(objectOf(party)))),
    )
    if (!reply || !ok(reply)) return { officerKnows: true }
    create = begin()
    const { checkObjectsDirectoryId, supervisesId: linked } = reply.data
    return { ...reply, party: { ...party, checkObjectsDirectoryId, supervisesId: linked || supervisesId } }
  }
}
