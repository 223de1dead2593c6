import type { FeedApproval, FeedFiling, FeedLicense, FeedProduct } from '@/api/license/feed'
import { isSet, listChip, lookupLink } from '@/components/lookup/kinds'
import { storedDocument } from '../../parts/links'

export const licenseChips = [
  listChip<FeedLicense>('linkApproval', '批准文号', 'pages/license/fodder/fodderNo', 'licenceNum'),
  listChip<FeedLicense>('linkFiling', '产品备案', 'pages/license/fodder/fodderRecord', 'licenceNum'),
]

export function producerLicense({ linkLicenses, licenceNum }: FeedProduct) {
  return isSet(linkLicenses) && lookupLink('pages/license/fodder/fodderLicense', licenceNum, '生产许可')
}

function productDocument({ downloadPath, pubProdName }: FeedProduct, newFileName: string) {
  return storedDocument({
    navTitle: '产品信息预览',
    downloadPath,
    newFileName,
    sourceFileName: pubProdName,
  })
}

/** Whether the record comes with its standard. Such a record has no document. */
export const hasStandard = ({ dataSource }: FeedApproval) => Number(dataSource) === 2

export function approvalDocument(record: FeedApproval) {
  return !!record.approvalNumber && !hasStandard(record) && productDocument(record, record.approvalNumber)
}

export function filingDocument(record: FeedFiling) {
  return !!record.labelLegend && productDocument(record, record.labelLegend)
}

export const enforceProduct = {
  lawTypeName: '饲料',
  product: ({ pubProdName, qyName, licenceNum }: FeedProduct) => ({
    name: pubProdName,
    company: qyName,
    companyCode: licenceNum,
  }),
}
