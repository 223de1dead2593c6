import type { GoodsListName } from '@/api/case/goodsList'
import type { LawPerson } from '@/api/case/investigation'
import type { Product } from '@/api/product'
import { opinionText, type Opinion } from '@/rules/evidenceOpinion'
import { goodsTitle } from '@/rules/goods'
import type { Litigant } from '@/rules/litigant'
import { choice, gap, type Sentence } from '@/rules/sentence'
import type { Block } from '../pdf'
import { TABLE_BELOW } from '../printedForm'

/** Pieces that several papers have in common. */

/** How high a text and a photo begin, in points: a heading stays with them. */
export const [ROOM_FOR_TEXT, ROOM_FOR_PHOTO] = [42, 230]

/** Officers with the numbers of their certificates. */
export const officersText = (officers: LawPerson[] | undefined) =>
  (officers ?? [])
    .map(({ userName, lawNumber }) => userName + (lawNumber ? `（${lawNumber}）` : ''))
    .join('、')

const inWords = (time: string) => {
  const [, year, month, day, hour, minute] = /^(\d+)-(\d+)-(\d+)(?: (\d+):(\d+))?/.exec(time) ?? []
  if (!year) return ''
  return `${year}年${Number(month)}月${Number(day)}日` + (hour ? `${hour}时${minute}分` : '')
}

export function periodText({ startTime = '', endTime = '' }: { startTime?: string; endTime?: string }) {
  const end = inWords(endTime)
  const sameDay = startTime.slice(0, 10) === endTime.slice(0, 10)
  return inWords(startTime) + (end && `至${sameDay ? end.replace(/^.*日/, '') : end}`)
}

export const dateText = inWords

export function signatureLine(who: string, signature?: string, signed?: string, says?: string) {
  return {
    label: `${who}签名：`,
    ...(signature && says && { says }),
    signatures: signature ? [signature] : [],
    ...(signature && signed && { date: inWords(signed) }),
  }
}

/** A day on a form that has its words already. */
export function dateInGaps(time: string | undefined, otherYear = ''): Exclude<Sentence, string> {
  const [, year, month, day] = /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(time ?? '') ?? []
  const part = (name: string, text: string | undefined) => choice(name, text ? String(Number(text)) : '　　')
  return [
    choice('year', year ?? (otherYear || '　　　')),
    '年',
    part('month', month),
    '月',
    part('day', day),
    '日',
  ]
}

/** To whom a notice speaks. */
export const addressee = (name: string | undefined) => choice('party', name || '　'.repeat(12))

/** The unit at the end of a paper, with its seal and the day of that. */
export const sealedClosing = (unit: string, { seal = '', sealTime = '' }, year?: string): Block<string> => ({
  closing: [unit],
  date: dateInGaps(seal && sealTime, year),
  seal,
})

/** Screens say what belongs into the gap for lists of goods; a paper names those that there are. */
export const withGoodsNamed = (
  sentences: Sentence[],
  name: string,
  { lists, products }: { lists?: object[]; products?: object[] },
): Sentence[] =>
  sentences.map((sentence) =>
    typeof sentence === 'string' || lists?.length
      ? sentence
      : sentence.map((part) =>
          typeof part === 'object' && part.gap === name
            ? gap(name, products?.length ? TABLE_BELOW : '')
            : part,
        ),
  )

const isPicture = (address: string) => /\.(png|jpe?g|gif|webp)(&|$)/i.test(address)
const kinds = [
  { kind: '录像', of: /\.(mp4|mov|avi|3gp|mkv|webm|wmv|flv|m4v)(&|$)/i },
  { kind: '录音', of: /\.(mp3|wav|m4a|aac|amr|ogg|wma|flac)(&|$)/i },
  { kind: '文件', of: /./ },
]
const fileName = (address: string) =>
  new URLSearchParams(address.split('?')[1]).get('name') || address.split('?')[0].split('/').at(-1)!

/** What a record holds as paths in one text: pictures as they are, other files by kind and name. */
export function evidenceBlocks(images = ''): Block<string>[] {
  const files = images.split(',').filter(Boolean)
  const others = files.filter((one) => !isPicture(one))
  return [
    { photos: files.filter(isPicture).map((picture) => ({ picture })) },
    ...others.map((one) => ({ text: [`${kinds.find(({ of }) => of.test(one))!.kind}：${fileName(one)}`] })),
    ...(others.length ? [{ gap: 12 }] : []),
  ]
}

/** What a signer said about pictures. */
export function opinionLine(record: Opinion) {
  const said = opinionText(record)
  return said && `核对意见：${said}`
}

/** What the party has ticked. */
export const confirmationText = ({ verify }: { verify?: string }) =>
  verify === 'yes' ? '当事人确认：以上内容我已看过，情况属实。' : ''

type Column<L> = readonly [title: string, width: number, text: keyof L | ((row: L) => string | undefined)]

/** Products and other rows of a document. */
export const tableBlock = <L extends object>(rows: L[] | undefined, columns: Column<L>[]) => ({
  columns: columns.map(([title, width]) => ({ title, width })),
  rows: (rows ?? []).map((row) =>
    columns.map(([, , text]) => String((typeof text === 'function' ? text(row) : row[text]) ?? '')),
  ),
})

const below = (text: string | undefined, ...more: [label: string, value: string | undefined][]) =>
  [text, ...more.flatMap(([label, value]) => (value ? `${label}：${value}` : []))].filter(Boolean).join('\n')

/** Where products are still to be written in; with trade mark and number a name needs three lines. */
export const freeRows = Array.from({ length: 3 }, () => ({ name: '\n\n' }))

/** What every table of products says first. */
export const productColumns = [
  [
    '产品名称',
    3.6,
    ({ name, brand, productCode }) => below(name, ['商标', brand], ['登记证号', productCode]),
  ],
  ['生产单位', 3.4, ({ company, companyCode }) => below(company, ['许可证号', companyCode])],
  ['规格', 1.8, 'spec'],
  ['生产日期/批号', 2.5, 'batch'],
] satisfies Column<Partial<Product>>[]

/** Whom the party can ask. */
export const contactBlocks = (of: {
  linkMan?: string
  linkPhone?: string
  linkAddress?: string | null
}): Block<string>[] => [
  { gap: 12 },
  {
    fields: [
      ['联系人', of.linkMan ?? ''],
      ['联系电话', of.linkPhone ?? ''],
      ...('linkAddress' in of ? [['联系地址', of.linkAddress ?? ''] as [string, string]] : []),
    ],
  },
]

/** The lists of goods that go with a document. */
export const annexBlocks = (lists: GoodsListName[] = []): Block<string>[] =>
  lists.length ? [{ gap: 8 }, { text: `附件：\n${lists.map(goodsTitle).join('\n')}` }] : []

/** What is known of the person who was present; what isn't has no line. */
export function personFields(record: Partial<Litigant>): [string, string][] {
  const sex = { 1: '男', 2: '女' }[record.litigantSex ?? '']
  const lines: [string, string | undefined][] = [
    ['性别', sex],
    ['身份证号', record.litigantIdcard],
    ['联系电话', record.litigantMobile],
    ['工作单位', record.litigantWorkUnit],
    ['职务', record.litigantJob],
    ['住址', record.litigantAddress],
  ]
  return lines.flatMap(([label, value]) => (value ? [[label, value] as [string, string]] : []))
}
