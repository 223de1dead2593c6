import type { LawPerson } from '@/api/case/investigation'
import { opinionText } from '@/rules/evidenceOpinion'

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

export function signatureLine(who: string, signature: string | undefined, signed: string | undefined) {
  return {
    label: `${who}签名：`,
    signatures: signature ? [signature] : [],
    ...(signature && signed && { date: inWords(signed) }),
  }
}

/** What a record holds as paths in one text; of other files a paper shows nothing. */
export const picturesOf = (images = '') => ({
  photos: images
    .split(',')
    .filter((one) => /\.(png|jpe?g|gif|webp)(&|$)/i.test(one))
    .map((picture) => ({ picture })),
})

/** What a signer said about pictures. */
export function opinionLine(signContent: string | undefined): [string, string][] {
  const said = opinionText(signContent)
  return said ? [['核对意见', said]] : []
}

interface Litigant {
  litigantSex?: string
  litigantIdcard?: string
  litigantMobile?: string
  litigantWorkUnit?: string
  litigantJob?: string
  litigantAddress?: string
}

/** What is known of the person who was present; what isn't has no line. */
export function person(record: Litigant): [string, string][] {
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
