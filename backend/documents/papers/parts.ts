import type { GoodsListName } from '@/api/case/goodsList'
import type { LawPerson } from '@/api/case/investigation'
import type { Product } from '@/api/product'
import { opinionText, type Opinion } from '@/rules/evidenceOpinion'
import { goodsListTitle } from '@/rules/goods'
import type { Litigant } from '@/rules/litigant'
import { productLabels } from '@/rules/products'
import { gap, plainGap, type Sentence } from '@/rules/sentence'
import type { Block } from '../pdf'
import { TABLE_BELOW } from '../printedForm'

/** Texts and blocks that several papers have in common. */

/**
 * For headings. If the page has less room than this below the heading, in points, the heading goes to the next page
 * together with the text or photo that follows.
 */
export const staysWithText = { above: 42 }
export const staysWithPhoto = { above: 230 }

export const officersText = (officers: LawPerson[] | undefined) =>
  (officers ?? [])
    .map(({ userName, lawNumber }) => userName + (lawNumber ? `（${lawNumber}）` : ''))
    .join('、')

/** Such as "2026年3月1日09时05分"; without the hour if the time has none. */
export function timeText(time: string) {
  const [, year, month, day, hour, minute] = /^(\d+)-(\d+)-(\d+)(?: (\d+):(\d+))?/.exec(time) ?? []
  if (!year) return ''
  return `${year}年${Number(month)}月${Number(day)}日` + (hour ? `${hour}时${minute}分` : '')
}

export function periodText({ startTime = '', endTime = '' }: { startTime?: string; endTime?: string }) {
  const end = timeText(endTime)
  const sameDay = startTime.slice(0, 10) === endTime.slice(0, 10)
  return timeText(startTime) + (end && `至${sameDay ? end.replace(/^.*日/, '') : end}`)
}

/**
 * A line to sign on. `signedOn` and `says`, the signer's declaration, stand there only with a signature. If the record
 * has no field for the day, `withSigningDays` adds it later.
 */
export function signatureLine(
  who: string,
  signature?: string,
  { signedOn, says }: { signedOn?: string; says?: string } = {},
) {
  return {
    label: `${who}签名：`,
    ...(signature && says && { says }),
    signatures: signature ? [signature] : [],
    ...(signature && signedOn && { date: timeText(signedOn) }),
  }
}

/**
 * A day whose year, month and day each fill a gap, because printed forms have the words between them already. They are
 * made by `plainGap`, so that no line is drawn below them. Without a time the gaps are blank, but for the year, if
 * `yearWithoutTime` names one.
 */
export function dateInGaps(time: string | undefined, yearWithoutTime = ''): Exclude<Sentence, string> {
  const [, year, month, day] = /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(time ?? '') ?? []
  const gapFor = (name: string, digits: string | undefined) =>
    plainGap(name, digits ? String(Number(digits)) : '　　')
  return [
    plainGap('year', year ?? (yearWithoutTime || '　　　')),
    '年',
    gapFor('month', month),
    '月',
    gapFor('day', day),
    '日',
  ]
}

/** The name of the party to whom a notice is written. `plainGap` draws no line below it. */
export const addressee = (name: string | undefined) => plainGap('party', name || '　'.repeat(12))

/**
 * The unit at the end of a paper, with its seal and the day of the sealing. Until it is sealed, the day is blank but
 * for `yearUntilSealed`.
 */
export const sealedClosing = (
  unit: string,
  { seal = '', sealTime = '' },
  { yearUntilSealed = '' } = {},
): Block<string> => ({
  closing: [unit],
  date: dateInGaps(seal && sealTime, yearUntilSealed),
  seal,
})

/** Without lists, the gap names the table of products below or, without products, stays empty. */
export function withGoodsNamed(
  sentences: Sentence[],
  { gapName, lists, products }: { gapName: string; lists?: object[]; products?: object[] },
): Sentence[] {
  if (lists?.length) return sentences
  const goods = gap(gapName, products?.length ? TABLE_BELOW : '')
  return sentences.map((sentence) => {
    if (typeof sentence === 'string') return sentence
    return sentence.map((part) => (typeof part === 'object' && part.gap === gapName ? goods : part))
  })
}

const isPicture = (address: string) => /\.(png|jpe?g|gif|webp)(&|$)/i.test(address)
/** The first pattern that fits the name of a file tells its kind. */
const fileKinds = [
  { kind: '录像', pattern: /\.(mp4|mov|avi|3gp|mkv|webm|wmv|flv|m4v)(&|$)/i },
  { kind: '录音', pattern: /\.(mp3|wav|m4a|aac|amr|ogg|wma|flac)(&|$)/i },
  { kind: '文件', pattern: /./ },
]
const fileName = (address: string) =>
  new URLSearchParams(address.split('?')[1]).get('name') || address.split('?')[0].split('/').at(-1)!

/** `images` are the addresses of files, joined by commas. Pictures are shown, other files named with their kind. */
export function evidenceBlocks(images = ''): Block<string>[] {
  const files = images.split(',').filter(Boolean)
  const pictures = files.filter(isPicture)
  const others = files.filter((one) => !isPicture(one))
  const blocks: Block<string>[] = [{ photos: pictures.map((picture) => ({ picture })) }]
  for (const address of others) {
    const { kind } = fileKinds.find(({ pattern }) => pattern.test(address))!
    blocks.push({ text: `${kind}：${fileName(address)}` })
  }
  if (others.length) blocks.push({ gap: 12 })
  return blocks
}

export function opinionLine(record: Opinion) {
  const opinion = opinionText(record)
  return opinion && `核对意见：${opinion}`
}

/** Stands on the paper if the party has ticked that the record is true. */
export const confirmationText = ({ verify }: { verify?: string }) =>
  verify === 'yes' ? '当事人确认：以上内容我已看过，情况属实。' : ''

/**
 * `width` is relative to the widths of the other columns. `text` is the field that the column shows, or makes its text
 * from the whole row.
 */
type Column<Row> = readonly [
  title: string,
  width: number,
  text: keyof Row | ((row: Row) => string | undefined),
]

export const tableBlock = <Row extends object>(rows: Row[] | undefined, columns: Column<Row>[]) => ({
  columns: columns.map(([title, width]) => ({ title, width })),
  rows: (rows ?? []).map((row) =>
    columns.map(([, , text]) => String((typeof text === 'function' ? text(row) : row[text]) ?? '')),
  ),
})

function withLinesBelow(text: string | undefined, ...further: [label: string, value: string | undefined][]) {
  const lines = further.flatMap(([label, value]) => (value ? `${label}：${value}` : []))
  return [text, ...lines].filter(Boolean).join('\n')
}

/** Empty rows for products that are written in by hand. A name needs three lines, with trade mark and number. */
export const blankRows = Array.from({ length: 3 }, () => ({ name: '\n\n' }))

export const productColumns = [
  [
    '产品名称',
    3.6,
    ({ name, brand, productCode, lawTypeCode }) =>
      withLinesBelow(name, ['商标', brand], [productLabels(lawTypeCode).productCode, productCode]),
  ],
  ['生产单位', 3.4, ({ company, companyCode }) => withLinesBelow(company, ['许可证号', companyCode])],
  ['规格', 1.8, 'spec'],
  ['生产日期/批号', 2.5, 'batch'],
] satisfies Column<Partial<Product>>[]

interface Contact {
  linkMan?: string
  linkPhone?: string
  linkAddress?: string | null
}

/** The officer whom the party can ask. */
export function contactBlocks(contact: Contact, { withAddress = false } = {}): Block<string>[] {
  const fields: [string, string][] = [
    ['联系人', contact.linkMan ?? ''],
    ['联系电话', contact.linkPhone ?? ''],
  ]
  if (withAddress) fields.push(['联系地址', contact.linkAddress ?? ''])
  return [{ gap: 12 }, { fields }]
}

export const annexBlocks = (lists: GoodsListName[] = []): Block<string>[] =>
  lists.length ? [{ gap: 8 }, { text: `附件：\n${lists.map(goodsListTitle).join('\n')}` }] : []

/** Fields about the person who was present, without those that are empty. */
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
