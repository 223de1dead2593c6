import type { GoodsListName } from '@/api/case/goodsList'
import type { LawPerson } from '@/api/case/investigation'
import type { Product } from '@/api/product'
import { opinionText } from '@/rules/evidenceOpinion'
import { goodsTitle } from '@/rules/goods'
import type { Litigant } from '@/rules/litigant'
import type { Block } from '../pdf'

/** Pieces that several papers have in common. */

/** Officers with the numbers of their certificates. */
export const names = (officers: LawPerson[] | undefined) =>
  (officers ?? [])
    .map(({ userName, lawNumber }) => userName + (lawNumber ? `（${lawNumber}）` : ''))
    .join('、')

const inWords = (time: string) => {
  const [, year, month, day, hour, minute] = /^(\d+)-(\d+)-(\d+)(?: (\d+):(\d+))?/.exec(time) ?? []
  if (!year) return ''
  return `${year}年${Number(month)}月${Number(day)}日` + (hour ? `${hour}时${minute}分` : '')
}

export function period({ startTime = '', endTime = '' }: { startTime?: string; endTime?: string }) {
  const end = inWords(endTime)
  const sameDay = startTime.slice(0, 10) === endTime.slice(0, 10)
  return inWords(startTime) + (end && `至${sameDay ? end.replace(/^.*日/, '') : end}`)
}

export const date = inWords

export function signatureLine(who: string, signature?: string, signed?: string, says?: string) {
  return {
    label: `${who}签名：`,
    ...(signature && says && { says }),
    signatures: signature ? [signature] : [],
    ...(signature && signed && { date: inWords(signed) }),
  }
}

/** The unit at the end of a paper, with its seal and the day of that. */
export const sealed = (unit: string, { seal = '', sealTime = '' }, year = '　　'): Block<string> => ({
  closing: [unit],
  date: (seal && date(sealTime.slice(0, 10))) || `${year}年　　月　　日`,
  seal,
})

/** What a record holds as paths in one text; of other files a paper shows nothing. */
export const picturesOf = (images = '') => ({
  photos: images
    .split(',')
    .filter((one) => /\.(png|jpe?g|gif|webp)(&|$)/i.test(one))
    .map((picture) => ({ picture })),
})

/** What a signer said about pictures. */
export function opinionOf(signContent: string | undefined) {
  const said = opinionText(signContent)
  return said && `核对意见：${said}`
}

/** What the party has ticked. */
export const confirmed = ({ verify }: { verify?: string }) =>
  verify === 'yes' ? '当事人确认：以上内容我已看过，情况属实。' : ''

type Column<L> = readonly [title: string, width: number, field: keyof L]

/** Products and other rows of a document. */
export const table = <L extends object>(rows: L[] | undefined, columns: Column<L>[]) => ({
  columns: columns.map(([title, width]) => ({ title, width })),
  rows: (rows ?? []).map((row) => columns.map(([, , field]) => String(row[field] ?? ''))),
})

/** What every table of products says first. */
export const productColumns = [
  ['产品名称', 3, 'name'],
  ['登记证号', 3, 'productCode'],
  ['生产单位', 3, 'company'],
  ['规格', 2, 'spec'],
  ['生产日期/批号', 2, 'batch'],
] satisfies Column<Product>[]

/** Whom the party can ask. */
export const contact = (of: {
  linkMan?: string
  linkPhone?: string
  linkAddress?: string
}): Block<string>[] => [
  { gap: 12 },
  {
    fields: [
      ['联系人', of.linkMan ?? ''],
      ['联系电话', of.linkPhone ?? ''],
      ...(of.linkAddress ? [['联系地址', of.linkAddress] as [string, string]] : []),
    ],
  },
]

/** The lists of goods that go with a document. */
export const annexes = (lists: GoodsListName[] = []): Block<string>[] =>
  lists.length ? [{ gap: 8 }, { text: `附件：\n${lists.map(goodsTitle).join('\n')}` }] : []

/** What is known of the person who was present; what isn't has no line. */
export function person(record: Partial<Litigant>): [string, string][] {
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
