import dayjs from 'dayjs'
import { type Envelope, type Reply } from '@/api/operation'
import { processApi, type CallCard, type KeptCard } from '@/api/workflow'
import { pick } from '@/components/dialog/prompts'
import type { FormField } from '@/components/form/fields'
import { officeCards, type CardKind, type CardLine, type CardName } from '@/rules/officeCards'
import { escapeHtml } from '@/rules/escapeHtml'
import { currentUser, dictionary } from '@/services/session'

/** A card as its form holds it: the fields of its kind, all of them texts. */
type CardRecord = Record<string, string>

const today = () => dayjs().format('YYYY-MM-DD')

/** What only one kind of card does. */
const own: Record<
  CardName,
  {
    load(asked: { id: string }): Promise<Reply<object>>
    /** Takes a card of its kind. */
    save(card: object): Promise<Envelope & Partial<KeptCard>>
    blank(): CardRecord
  }
> = {
  call: {
    load: processApi.callQueryById,
    async save(card: CallCard) {
      const { data, ...reply } = await processApi.callSave(card)
      return { ...reply, ...data }
    },
    blank: () => ({ receiveDate: today(), takeNotesUser: currentUser()?.name ?? '' }),
  },
  post: {
    load: processApi.queryById,
    save: processApi.save,
    blank: () => ({
      postDate: dayjs().format('YYYY年M月D日'),
      drafter: currentUser()?.name ?? '',
      hostDept: currentUser()?.officeDTO?.name ?? '',
    }),
  },
  read: {
    load: processApi.readQueryById,
    save: processApi.readSave,
    blank: () => ({ receiveDate: today() }),
  },
}

export const loadCard = (name: CardName, id: string) => own[name].load({ id })

export const saveCard = (name: CardName, card: object) => own[name].save(card)

/** A card as others read it, the back end and the variables of its process. */
export const asSent = (card: CardRecord) => ({
  ...card,
  ...(card.confidential && { confidential: Number(card.confidential) }),
})

const linesOf = (name: CardName, kind?: CardLine['kind']) =>
  (officeCards[name] as CardKind).lines
    .filter((line) => !kind || line.kind === kind)
    .map(({ field }) => field)

export const blankCard = (name: CardName): CardRecord => ({
  ...Object.fromEntries(
    [...linesOf(name), ...linesOf(name, 'opinion').map((field) => `${field}New`)].map((field) => [field, '']),
  ),
  id: '',
  attachment: '',
  ...own[name].blank(),
})

/** Of what was stored only the card's own fields; a new opinion that still stands there is somebody else's. */
export const asCard = (name: CardName, stored: object): CardRecord =>
  Object.fromEntries(
    Object.keys(blankCard(name)).map((field) => [
      field,
      field.endsWith('New') ? '' : String((stored as CardRecord)[field] ?? ''),
    ]),
  )

const NO_LEVEL = { text: '请选择', value: '0' }

function asField({
  field: key,
  label,
  kind,
  dictionary: name = '',
  required,
}: CardLine): FormField<CardRecord> {
  const entries = dictionary(name)
  const line = { key, label, required }
  if (kind === 'opinion' || kind === 'files') return { ...line, kind: 'slot', listsFiles: kind === 'files' }
  if (kind === 'fixed') return { ...line, readonly: true }
  if (kind === 'dictionary')
    return { ...line, kind: 'few', options: entries.map((one) => ({ text: one.label, value: one.value })) }
  if (kind === 'secrecy') {
    const levels = [NO_LEVEL, ...entries.map((one, i) => ({ text: one.label, value: String(i + 1) }))]
    return {
      ...line,
      kind: 'chosen',
      placeholder: NO_LEVEL.text,
      choose: () => pick({ title: label, options: levels }),
      shown: (value) => levels.slice(1).find((one) => one.value === value)?.text ?? '',
    }
  }
  return { ...line, kind }
}

/** The lines of a card, of which the officer may write some. */
export const cardFields = ({ lines }: CardKind, writes: Record<string, boolean>) =>
  lines.map((line) => {
    const field = asField(line)
    return { ...field, readonly: field.readonly || !writes[line.field] } as FormField<CardRecord>
  })

/** An opinion as the card keeps it, with who gave it when. */
export function signedOpinion(message: string) {
  const said = message && `<div>${escapeHtml(message)}</div>`
  const name = escapeHtml(currentUser()?.name ?? '')
  const time = dayjs().format('YYYY-MM-DD HH:mm')
  return `${said}<div style="margin-top:8px;margin-bottom: 30px;"><span style="margin-right: 10px;">${name}</span><span>${time}</span></div>`
}
