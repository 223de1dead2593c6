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

/** What is wrong with a contact field, as a message for the officer who has just left it; else false. */
export function contactFault(notice: CorrectionNotice, field: Contact) {
  const text = notice[field].trim()
  if (!text) return `${contacts[field]}不能为空`
  return field === 'linkMobile' && isMistyped(text) && '请输入正确的联系电话'
}

/** Answers the name of a field that is missing or mistyped. */
type Check = (notice: CorrectionNotice) => string | false

const missingContact = (field: Contact): Check => {
  return (notice) => !notice[field].trim() && contacts[field]
}
const missingAuthority = (field: 'refuseOrganizationReview' | 'refuseOrganizationProceeding'): Check => {
  return (notice) => !notice[field].trim() && correctionGaps[field]
}

const checks: Check[] = [
  missingAuthority('refuseOrganizationReview'),
  missingAuthority('refuseOrganizationProceeding'),
  missingContact('linkPerson'),
  missingContact('linkMobile'),
  ({ linkMobile }) => isMistyped(linkMobile.trim()) && '联系电话(输入错误)',
  missingContact('linkAddress'),
  ({ isImmediately, correctionDate }) => !isImmediately && !correctionDate.trim() && '整改截止日期',
]

/** The names of all fields that must be mended before the notice can be issued; '' if there are none. */
export const noticeFaults = (notice: CorrectionNotice) =>
  checks
    .map((check) => check(notice))
    .filter(Boolean)
    .join('、')
