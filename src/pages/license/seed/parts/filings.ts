import type { BranchFiling, SaleFiling } from '@/api/license/seed'
import { isSet, type Target } from '@/components/lookup/kinds'
import { varietyByName } from '../../parts/links'

/** The link to a licence. `key` has the holder's code and `modeId` 1, or the licence's number and `modeId` 2. */
function licenceLink(key: Target['args']): Target {
  return { route: 'pages/license/seed/seedLicenseDetail', args: { ...key, navTitle: '经营许可详情' } }
}

/** Whether the registry of licences has the licence that a filing names. */
const isLicenceRegistered = (record: BranchFiling | SaleFiling) => isSet(record.linkDegBranches)

/** The licence holder's code. Back ends fill one of two fields, whose names differ in one capital letter. */
export function holderCode({ degBranchesNameCode, degBranchesnameCode }: BranchFiling) {
  return degBranchesNameCode || degBranchesnameCode
}

/** The link to the licence of the company to which a branch belongs. */
export function licenceOfBranch(record: BranchFiling) {
  return isLicenceRegistered(record) && licenceLink({ creditCode: holderCode(record), modeId: 1 })
}

/** The link to the licence of the company whose seeds are sold. */
export function licenceOfSoldSeeds(record: SaleFiling) {
  return isLicenceRegistered(record) && licenceLink({ license: record.degbusinessLicensenumbers, modeId: 2 })
}

/** Flags in the record say which registry has the variety, if any. */
export function soldVariety(record: SaleFiling) {
  return varietyByName({ varietyName: record.varietyName, cropName: record.cropName, registryFlags: record })
}
