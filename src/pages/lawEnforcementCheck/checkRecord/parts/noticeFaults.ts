import type { CorrectionNotice } from '@/api/inspection/notices'
import { correctionGaps } from '@/rules/correctionSentence'
import { checkMobile, checkTel } from '@/utils/dataTool'

type Contact = 'linkPerson' | 'linkMobile' | 'linkAddress'
export const contacts: Record<Contact, string> = {
  linkPerson: '联系人',
  linkMobile: '联系电话',
  linkAddress: '联系地址',
}

const isMistyped = (number: string) => !!number && !checkMobile(number) && !checkTel(number)

/** What is wrong with a line that the officer leaves. */
export function contactFault(notice: CorrectionNotice, field: Contact) {
  const text = notice[field].trim()
  if (!text) return `${contacts[field]}不能为空`
  return field === 'linkMobile' && isMistyped(text) && '请输入正确的联系电话'
}

type Check = (notice: CorrectionNotice) => string | false

const empty = (field: Contact): Check => {
  return (notice) => !notice[field].trim() && contacts[field]
}
const unnamed = (field: 'refuseOrganizationReview' | 'refuseOrganizationProceeding'): Check => {
  return (notice) => !notice[field].trim() && correctionGaps[field]
}

const checks: Check[] = [
  unnamed('refuseOrganizationReview'),
  unnamed('refuseOrganizationProceeding'),
  empty('linkPerson'),
  empty('linkMobile'),
  ({ linkMobile }) => isMistyped(linkMobile.trim()) && '联系电话(输入错误)',
  empty('linkAddress'),
  ({ isImmediately, correctionDate }) => !isImmediately && !correctionDate.trim() && '整改截止日期',
]

/** What a notice can't be issued without, as the officer reads it. */
export const noticeFaults = (notice: CorrectionNotice) =>
  checks
    .map((check) => check(notice))
    .filter(Boolean)
    .join('、')
