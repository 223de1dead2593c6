import { checkObjectsApi, type CheckObjectRecord } from '@/api/checkObject'
import { ok, type Reply } from '@/api/operation'
import type { CardType, RecognisedCard } from '@/api/recognition'
import { isUnit, partyCreditCode } from '@/rules/checkObject'
import type { KnownParty, Party } from './party'
import type { PartyPerson } from './person'

/** What a card changes in a form; what couldn't be read on it keeps its value. */
const legible = <T extends object>(changes: T) =>
  Object.fromEntries(Object.entries(changes).filter(([, text]) => typeof text === 'string')) as {
    [K in keyof T]?: string
  }

/** A listed object as its directory knows it, which says more than the list; else as it is listed. */
export async function readWholeObject(listed: CheckObjectRecord): Promise<KnownParty> {
  const { checkObjectsDirectoryId } = listed
  const reply = checkObjectsDirectoryId
    ? await checkObjectsApi.getById({ checkObjectsDirectoryId })
    : undefined
  return (reply && ok(reply) && reply.data) || listed
}

/** The page of the directory on which he stands, or its last one: many may bear the name. */
async function pageOf(searchKey: string | undefined, isHe: (one: CheckObjectRecord) => boolean) {
  for (let current = 1, seen = 0; ; current++) {
    const reply = await checkObjectsApi.list({ current, size: 15, searchKey })
    if (!ok(reply)) return reply
    const { records, total } = reply.data
    seen += records.length
    if (records.some(isHe) || !records.length || seen >= total) return reply
  }
}

/** Whose card it is, as the directory lists him. His shop may be called otherwise there. */
export async function findListedOwner(card: RecognisedCard): Promise<Reply<CheckObjectRecord | undefined>> {
  const { unitName, realName, legalPerson, creditCode, identityCode } = card
  const keys = new Set([unitName || realName, legalPerson].filter(Boolean))
  // A person may have been listed before his shop.
  const isOwner = (one: CheckObjectRecord) =>
    creditCode && partyCreditCode(one)
      ? partyCreditCode(one) === creditCode
      : !!identityCode && one.personIdcard === identityCode
  const replies = await Promise.all([...keys].map((key) => pageOf(key, isOwner)))
  const owner = replies.flatMap((reply) => (ok(reply) ? reply.data.records : [])).find(isOwner)
  return { ...(replies.find((reply) => !ok(reply)) ?? replies[0]), data: owner }
}

/** The same with all that the directory knows of him, which is more than the card says. */
export async function findOwner(card: RecognisedCard) {
  const { data: owner } = await findListedOwner(card)
  return owner && readWholeObject(owner)
}

const sexes: Record<string, string> = { 男: '1', 女: '2' }
const sexOn = ({ sex = '' }: RecognisedCard) => sexes[sex] ?? ''

export function partyOnCard(card: RecognisedCard, type: CardType, party: Party): Partial<Party> {
  if (type === 'A')
    return legible({
      personUsername: card.realName,
      personSex: sexOn(card),
      personIdcard: card.identityCode,
      personAddress: card.addressDesc,
      personNation: card.minZu,
      personBirthday: card.birthDate,
    })
  if (isUnit(party))
    return legible({
      unitLegalPerson: card.legalPerson,
      unitName: card.unitName,
      unitAddress: card.address,
      unitCreditCode: card.creditCode,
    })
  return legible({
    personUsername: card.legalPerson,
    personSex: '',
    personWork: card.unitName,
    personAddress: card.address,
    personCreditCode: card.creditCode,
  })
}

export function personOnCard(
  card: RecognisedCard,
  type: CardType,
  person: PartyPerson,
): Partial<PartyPerson> {
  const others = { personMobile: '', duties: '' }
  if (type === 'A')
    return legible({
      ...others,
      personUsername: card.realName,
      personSex: sexOn(card),
      personIdcard: card.identityCode,
      personAddress: card.addressDesc,
    })
  return legible({
    ...others,
    personUsername: person.personUsername || card.legalPerson,
    personAddress: person.personAddress || card.address,
    personWork: card.unitName,
  })
}
