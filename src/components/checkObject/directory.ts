import { checkObjectsApi, type CheckObjectDraft } from '@/api/checkObject'
import { ok, type Envelope } from '@/api/operation'
import { areNamesakes, isUnit, partyCreditCode, partyName, responsiblePerson } from '@/rules/checkObject'
import { creatorWithoutDoubles } from '@/services/creation'
import { findListedOwner } from './cards'
import { emptyParty, objectOf, partyOf, type Party } from './party'

/**
 * Whether the form still has the number of the party with which the officer began: its credit code or, for a person who
 * had none, his identity number. If such a person is given a credit code, he is still the same party.
 */
const keepsNumber = (before: Party, now: Party) =>
  partyCreditCode(before)
    ? partyCreditCode(before) === partyCreditCode(now)
    : !isUnit(now) && before.personIdcard.toUpperCase() === now.personIdcard

/**
 * The fields that the officer has changed in the form. A field that he emptied counts only if `entry` is the party with
 * which he began, not another one.
 */
function changesFor(entry: Party, before: Party, now: Party) {
  const isSame = entry.checkObjectsDirectoryId === before.checkObjectsDirectoryId
  return (Object.keys(now) as (keyof Party)[]).filter(
    (field) => now[field] !== before[field] && (now[field] || isSame),
  )
}

const pickFields = (fields: (keyof Party)[], party: Party) =>
  Object.fromEntries(fields.map((field) => [field, party[field]])) as Partial<Party>

/** The entry of the directory with the officer's changes, as it is sent. */
function changedEntry(entry: Party, changes: (keyof Party)[], now: Party): CheckObjectDraft {
  const { checkObjectsDirectoryId } = entry
  const next: Party = { ...entry, ...pickFields(changes, now), checkObjectsDirectoryId }
  // An entry without law types gets those of the form.
  next.supervisesTypeCode ||= now.supervisesTypeCode
  // The form knows only the names of its own law types. If the entry keeps other types, no names are sent.
  const hasTypesOfForm = next.supervisesTypeCode === now.supervisesTypeCode
  return { ...objectOf(next), supervisesTypeNames: hasTypesOfForm ? now.supervisesTypeNames : undefined }
}

/**
 * Answers a function that saves parties in the directory, which has one entry for each party of all records. Only the
 * fields that the officer has changed are saved: a colleague may have corrected the others since.
 */
export function directoryKeeper() {
  /** The back end may answer no id for an entry that exists, so the id is taken from the entry. */
  async function saveEntry(object: CheckObjectDraft) {
    const { data, ...reply } = await checkObjectsApi.save(object)
    const checkObjectsDirectoryId = data?.checkObjectsDirectoryId || object.checkObjectsDirectoryId
    return { ...reply, data: { ...data, checkObjectsDirectoryId } }
  }
  /** A function that creates an entry. After a lost answer, its next call changes that entry and adds no second one. */
  const newCreator = () =>
    creatorWithoutDoubles(saveEntry, ({ data: { checkObjectsDirectoryId } }) => ({ checkObjectsDirectoryId }))
  let create = newCreator()

  /**
   * Saves the party of a form. `before` is the party that was loaded into the form, `now` what stands there.
   * `askAndSend` first shows the officer what his changes replace in the directory, then calls `send`, and tells him of
   * a failure. `theirs` is the form with the directory's present values in the fields that he changed. Answers the
   * party for its record.
   */
  return async (
    before: Party,
    now: Party,
    askAndSend: (theirs: Party, send: () => Promise<Envelope>) => Promise<unknown>,
  ): Promise<Envelope & { party?: Party }> => {
    const idBefore = before.checkObjectsDirectoryId
    const isSameKind = isUnit(before) === isUnit(now)
    /** The id of the entry that is the party's; empty if the party isn't in the directory yet. */
    let id = isSameKind && keepsNumber(before, now) ? idBefore : ''
    if (!id) {
      const owner = await findListedOwner({
        unitName: partyName(now),
        legalPerson: responsiblePerson(now),
        creditCode: partyCreditCode(now),
        identityCode: now.personIdcard,
      })
      if (!ok(owner)) return owner
      if (owner.data && isUnit(owner.data) === isUnit(now)) id = owner.data.checkObjectsDirectoryId
      // No entry of this kind has the new number. With the same name it is the same party, whose number the officer has
      // corrected. A namesake gets an entry of his own.
      else if (isSameKind && partyName(before) === partyName(now) && !areNamesakes(before, now)) id = idBefore
    }
    const stored = id ? await checkObjectsApi.getById({ checkObjectsDirectoryId: id }) : undefined
    if (stored && !ok(stored)) return stored
    const entry = stored ? partyOf(stored.data) : emptyParty
    const changes = changesFor(entry, before, now)
    // If the party's entry isn't the one that was loaded into the form, the values that the form doesn't show must come
    // from that entry.
    const { creditLevel, litigantFilePath, supervisesId } = id === idBefore ? now : entry
    const party = { ...now, checkObjectsDirectoryId: id, creditLevel, litigantFilePath, supervisesId }
    let reply: Awaited<ReturnType<typeof saveEntry>> | undefined
    async function send() {
      reply = await (stored ? saveEntry(changedEntry(entry, changes, now)) : create(objectOf(party)))
      return reply
    }
    const theirs = stored ? { ...now, ...pickFields(changes, entry) } : now
    await askAndSend(theirs, send)
    if (!reply || !ok(reply)) return { officerKnows: true }
    // The old creator may remember this party from an attempt without an answer, and would then save the next party as
    // a change of this one.
    create = newCreator()
    const { checkObjectsDirectoryId, supervisesId: answeredId } = reply.data
    return {
      ...reply,
      party: { ...party, checkObjectsDirectoryId, supervisesId: answeredId || supervisesId },
    }
  }
}
