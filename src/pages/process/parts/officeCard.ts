import dayjs from 'dayjs'
import type { Envelope } from '@/api/operation'
import { processApi, type KeptCard, type OfficeCard } from '@/api/workflow'
import type { FormField } from '@/components/form/fields'
import { officeCards, type CardKind, type CardLine, type CardName } from '@/rules/officeCards'
import { escapeHtml } from '@/rules/escapeHtml'
import { currentUser } from '@/services/session'
import { storageTool } from '@/utils/storageTool'

const today = () => dayjs().format('YYYY-MM-DD')

/** What only one kind of card does. */
const own = {
  call: {
    load: processApi.callQueryById,
    save: async (card: OfficeCard): Promise<Envelope & Partial<KeptCard>> => {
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
} satisfies Record<
  CardName,
  {
    load: typeof processApi.queryById
    save(card: OfficeCard): Promise<Envelope & Partial<KeptCard>>
    blank(): Record<string, string>
  }
>

export const cardActs = (name: CardName) => own[name]

export const blankCard = (name: CardName): OfficeCard => ({
  ...Object.fromEntries(officeCards[name].lines.map(({ field }) => [field, ''])),
  id: '',
  attachment: '',
  ...own[name].blank(),
})

interface DictionaryEntry {
  label: string
  value: string
}

function asField({ field: key, label, kind, dictionary = '', required }: CardLine): FormField<OfficeCard> {
  const entries = storageTool.data.get<Record<string, DictionaryEntry[]>>('DICT_LIST')?.[dictionary] ?? []
  const line = { key, label, required }
  if (kind === 'opinion' || kind === 'files') return { ...line, kind: 'slot' }
  if (kind === 'fixed') return { ...line, readonly: true }
  if (kind === 'dictionary')
    return { ...line, kind: 'few', options: entries.map((one) => ({ text: one.label, value: one.value })) }
  if (kind === 'secrecy')
    return {
      ...line,
      kind: 'few',
      options: entries.map((one, i) => ({ text: one.label, value: String(i + 1) })),
    }
  return { ...line, kind }
}

/** The lines of a card, of which the officer may write some. */
export const cardFields = ({ lines }: CardKind, writes: Record<string, boolean>) =>
  lines.map((line) => {
    const field = asField(line)
    return { ...field, readonly: field.readonly || !writes[line.field] } as FormField<OfficeCard>
  })

/** An opinion as the card keeps it, with who gave it when. */
export function signedOpinion(message: string) {
  const said = message && `<div>${escapeHtml(message)}</div>`
  const name = escapeHtml(currentUser()?.name ?? '')
  const time = dayjs().format('YYYY-MM-DD HH:mm')
  return `${said}<div style="margin-top:8px;margin-bottom: 30px;"><span style="margin-right: 10px;">${name}</span><span>${time}</span></div>`
}
