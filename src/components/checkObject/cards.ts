import { checkObjectsApi, type CheckObjectRecord } from '@/api/checkObject'
import { ok, type Reply } from '@/api/operation'
import { IDENTITY_CARD, type CardType, type RecognisedCard } from '@/api/recognition'
import { isUnit, partyCreditCode } from '@/rules/checkObject'
import type { KnownParty, Party } from './party'
import type { PartyPerson } from './person'

/** Removes the fields that are missing, so that they keep their value in the form. An empty text empties its field. */
const withoutMissing = <T extends object>(changes: T) =>
  Object.fromEntries(Object.entries(changes).filter(([, text]) => typeof text === 'string')) as {
    [K in keyof T]?: string
  }

/**
 * Loads all data of a party from the directory, because a list has only some. If that fails, the answer is the `listed`
 * record.
 */
export async function readWholeParty(listed: CheckObjectRecord): Promise<KnownParty> {
  const { checkObjectsDirectoryId } = listed
  const reply = checkObjectsDirectoryId
    ? await checkObjectsApi.getById({ checkObjectsDirectoryId })
    : undefined
  return (reply && ok(reply) && reply.data) || listed
}

/**
 * Searches the directory page by page, because many parties may have the owner's name. Answers the page on which the
 * owner stands, or the last page if he stands on none.
 */
async function findPageWithOwner(
  searchKey: string | undefined,
  isOwner: (one: CheckObjectRecord) => boolean,
) {
  for (let current = 1, seen = 0; ; current++) {
    const reply = await checkObjectsApi.list({ current, size: 15, searchKey })
    if (!ok(reply)) return reply
    const { records, total } = reply.data
    seen += records.length
    if (records.some(isOwner) || !records.length || seen >= total) return reply
  }
}

/**
 * Finds the owner of a card in the directory. Undefined if he isn't there. A card without a name to search for counts
 * as a failure. He is looked for by two names, because his shop may have another name there than on the card.
 */
export async function findListedOwner(card: RecognisedCard): Promise<Reply<CheckObjectRecord | undefined>> {
  const { unitName, realName, legalPerson, creditCode, identityCode } = card
  const names = new Set([unitName || realName, legalPerson].filter(Boolean))
  // A person may be in the directory without the credit code of his shop; then his identity number decides.
  const isOwner = (one: CheckObjectRecord) =>
    creditCode && partyCreditCode(one)
      ? partyCreditCode(one) === creditCode
      : !!identityCode && one.personIdcard?.toUpperCase() === identityCode
  const replies = await Promise.all([...names].map((name) => findPageWithOwner(name, isOwner)))
  const owner = replies.flatMap((reply) => (ok(reply) ? reply.data.records : [])).find(isOwner)
  // If one search has failed, the answer is that failure, together with the owner if the other search has found him.
  const failure = replies.find((reply) => !ok(reply))
  // Without a name nothing was searched, so there is no reply. An answer without a code counts as a failure.
  return { ...(failure ?? replies[0]), data: owner }
}

/** Finds the owner with all his data. Undefined if he wasn't found, which may be because a search has failed. */
export async function findOwner(card: RecognisedCard) {
  const { data: owner } = await findListedOwner(card)
  return owner && readWholeParty(owner)
}

const sexes: Record<string, string> = { 男: '1', 女: '2' }
/** Empty if the sex can't be read, because the form may still have that of another person. */
const sexOn = ({ sex = '' }: RecognisedCard) => sexes[sex] ?? ''

/** The fields of a party that change when its card is read. */
export function partyOnCard(card: RecognisedCard, type: CardType, party: Party): Partial<Party> {
  if (type === IDENTITY_CARD)
    return withoutMissing({
      personUsername: card.realName,
      personSex: sexOn(card),
      personIdcard: card.identityCode,
      personAddress: card.addressDesc,
      personNation: card.minZu,
      personBirthday: card.birthDate,
    })
  if (isUnit(party))
    return withoutMissing({
      unitLegalPerson: card.legalPerson,
      unitName: card.unitName,
      unitAddress: card.address,
      unitCreditCode: card.creditCode,
    })
  return withoutMissing({
    personUsername: card.legalPerson,
    // A licence doesn't tell the sex, so the officer is to choose it again.
    personSex: '',
    personWork: card.unitName,
    personAddress: card.address,
    personCreditCode: card.creditCode,
  })
}

/** The form of the person in whose presence a record is written, after a card was read. */
export function personAfterCard(card: RecognisedCard, type: CardType, person: PartyPerson): PartyPerson {
  // No card has these fields, so they are emptied: they may be those of another person, or of the former work unit.
  const cleared = { ...person, personMobile: '', duties: '' }
  if (type === IDENTITY_CARD) {
    const onCard = withoutMissing({
      personUsername: card.realName,
      personSex: sexOn(card),
      personIdcard: card.identityCode,
      personAddress: card.addressDesc,
    })
    return { ...cleared, ...onCard }
  }
  // A licence is the card of the shop. It may be somebody else who represents the shop, so name and address in the form
  // stay.
  const onLicence = withoutMissing({
    personUsername: person.personUsername || card.legalPerson,
    personAddress: person.personAddress || card.address,
    personWork: card.unitName,
  })
  return { ...cleared, ...onLicence }
}
