import dayjs from 'dayjs'
import { type Envelope, type Reply } from '@/api/operation'
import { processApi, type CallCard, type SavedCard } from '@/api/workflow'
import { pick } from '@/components/dialog/prompts'
import type { FormField } from '@/components/form/fields'
import { officeCards, type CardKind, type CardLine, type CardName } from '@/rules/officeCards'
import { escapeHtml } from '@/rules/escapeHtml'
import { currentUser, dictionary } from '@/services/session'

/** A card as its form shows it: the fields of its kind, all of them texts. */
type CardRecord = Record<string, string>

const today = () => dayjs().format('YYYY-MM-DD')

/**
 * How each kind of card is loaded and saved, and what a new one begins with. `call` notes a telephone call, `post` is
 * for a paper that goes out, `read` for one that came in.
 */
const cardActions: Record<
  CardName,
  {
    load(query: { id: string }): Promise<Reply<object>>
    save(card: object): Promise<Envelope & Partial<SavedCard>>
    firstValues(): CardRecord
  }
> = {
  call: {
    load: processApi.callQueryById,
    // The id of this card arrives within `data`, those of the other cards beside the code.
    async save(card: CallCard) {
      const { data, ...reply } = await processApi.callSave(card)
      return { ...reply, ...data }
    },
    firstValues: () => ({ receiveDate: today(), takeNotesUser: currentUser()?.name ?? '' }),
  },
  post: {
    load: processApi.queryById,
    save: processApi.save,
    firstValues: () => ({
      // The form shows this date as a mere text, not in a date field as on the other cards.
      postDate: dayjs().format('YYYY年M月D日'),
      drafter: currentUser()?.name ?? '',
      hostDept: currentUser()?.officeDTO?.name ?? '',
    }),
  },
  read: {
    load: processApi.readQueryById,
    save: processApi.readSave,
    firstValues: () => ({ receiveDate: today() }),
  },
}

export const loadCard = (name: CardName, id: string) => cardActions[name].load({ id })

export const saveCard = (name: CardName, card: object) => cardActions[name].save(card)

/** The card as the back end takes it: with its level of secrecy as a number, which is a text in the form. */
export function cardToSend(card: CardRecord) {
  if (!card.confidential) return card
  return { ...card, confidential: Number(card.confidential) }
}

/** Beside each field of opinions stands one for a new opinion, whose name ends with "New". */
export function blankCard(name: CardName): CardRecord {
  const card: CardRecord = {}
  const { lines }: CardKind = officeCards[name]
  for (const { field } of lines) card[field] = ''
  for (const { field, kind } of lines) if (kind === 'opinion') card[`${field}New`] = ''
  return { ...card, id: '', ...cardActions[name].firstValues() }
}

export function cardFromStored(name: CardName, stored: object): CardRecord {
  const card: CardRecord = {}
  for (const field of Object.keys(blankCard(name))) {
    // A stored new opinion was given at an earlier save. The officer begins with an empty one.
    const isNewOpinion = field.endsWith('New')
    card[field] = isNewOpinion ? '' : String((stored as CardRecord)[field] ?? '')
  }
  return card
}

/** The choice for a card without a level of secrecy. */
const NO_LEVEL = { text: '请选择', value: '0' }

function formFieldOf({
  field: key,
  label,
  kind,
  dictionary: dictionaryName = '',
  required,
}: CardLine): FormField<CardRecord> {
  const entries = dictionary(dictionaryName)
  const common = { key, label, required }
  if (kind === 'opinion' || kind === 'files') return { ...common, kind: 'slot', listsFiles: kind === 'files' }
  if (kind === 'fixed') return { ...common, readonly: true }
  if (kind === 'dictionary')
    return { ...common, kind: 'few', options: entries.map((one) => ({ text: one.label, value: one.value })) }
  if (kind === 'secrecy') {
    // A card stores its level as the number of the entry in the dictionary, counted from 1.
    const levels = [NO_LEVEL, ...entries.map((one, i) => ({ text: one.label, value: String(i + 1) }))]
    return {
      ...common,
      kind: 'chosen',
      placeholder: NO_LEVEL.text,
      choose: () => pick({ title: label, options: levels }),
      shown: (value) => levels.slice(1).find((one) => one.value === value)?.text ?? '',
    }
  }
  return { ...common, kind }
}

export const cardFields = ({ lines }: CardKind, mayWrite: Record<string, boolean>) =>
  lines.map((line) => {
    const field = formFieldOf(line)
    return { ...field, readonly: field.readonly || !mayWrite[line.field] } as FormField<CardRecord>
  })

/**
 * The HTML of an opinion as it is stored on the card, with the officer's name and the time. Without a `message` these
 * two stand there alone.
 */
export function signedOpinion(message: string) {
  const opinion = message && `<div>${escapeHtml(message)}</div>`
  const name = escapeHtml(currentUser()?.name ?? '')
  const time = dayjs().format('YYYY-MM-DD HH:mm')
  return `${opinion}<div style="margin-top:8px;margin-bottom: 30px;"><span style="margin-right: 10px;">${name}</span><span>${time}</span></div>`
}
