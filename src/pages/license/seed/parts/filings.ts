import type { BranchFiling, SaleFiling } from '@/api/license/seed'
import { isSet, type Target } from '@/components/lookup/kinds'
import { varietyByName } from '../../parts/links'

function license(args: Target['args']): Target {
  return { route: 'pages/license/seed/seedLicenseDetail', args: { ...args, navTitle: '经营许可详情' } }
}

/** The licence holder's code. Back ends fill one of two fields, whose names differ in one capital letter. */
export function holderCode({ degBranchesNameCode, degBranchesnameCode }: BranchFiling) {
  return degBranchesNameCode || degBranchesnameCode
}

export function branchHolder(record: BranchFiling) {
  return isSet(record.linkDegBranches) && license({ creditCode: holderCode(record), modeId: 1 })
}

export function saleHolder(record: SaleFiling) {
  return isSet(record.linkDegBranches) && license({ license: record.degbusinessLicensenumbers, modeId: 2 })
}

export function soldVariety(record: SaleFiling) {
  return varietyByName(record, record.varietyName, record.cropName)
}
