import type { CorrectionNotice } from '@/api/inspection/notices'
import { correctionGaps } from '@/rules/correctionSentence'
import { checkMobile, checkTel } from '@/utils/dataTool'

type Check = (notice: CorrectionNotice) => string | false

const empty = (field: 'linkPerson' | 'linkMobile' | 'linkAddress', label: string): Check => {
  return (notice) => !notice[field].trim() && label
}
const unnamed = (field: 'refuseOrganizationReview' | 'refuseOrganizationProceeding'): Check => {
  return (notice) => !notice[field].trim() && correctionGaps[field]
}

const checks: Check[] = [
  unnamed('refuseOrganizationReview'),
  unnamed('refuseOrganizationProceeding'),
  empty('linkPerson', '联系人'),
  empty('linkMobile', '联系电话'),
  ({ linkMobile: number }) =>
    !!number.trim() && !checkMobile(number.trim()) && !checkTel(number.trim()) && '联系电话(输入错误)',
  empty('linkAddress', '联系地址'),
  ({ isImmediately, correctionDate }) => !isImmediately && !correctionDate.trim() && '整改截止日期',
]

/** What a notice can't be issued without, as the officer reads it. */
export const lacksOf = (notice: CorrectionNotice) =>
  checks
    .map((check) => check(notice))
    .filter(Boolean)
    .join('、')
