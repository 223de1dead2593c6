import type { FeedApproval, FeedFiling, FeedLicense, FeedProduct } from '@/api/license/feed'
import { isSet, linkToRegistry, lookupLink } from '@/components/lookup/kinds'
import { storedDocument } from '../../parts/links'

export const licenseLinks = [
  linkToRegistry<FeedLicense>({
    flag: 'linkApproval',
    text: '批准文号',
    route: 'pages/license/fodder/fodderNo',
    searchKeyFrom: 'licenceNum',
  }),
  linkToRegistry<FeedLicense>({
    flag: 'linkFiling',
    text: '产品备案',
    route: 'pages/license/fodder/fodderRecord',
    searchKeyFrom: 'licenceNum',
  }),
]

export function producerLicense({ linkLicenses, licenceNum }: FeedProduct) {
  return isSet(linkLicenses) && lookupLink('pages/license/fodder/fodderLicense', licenceNum, '生产许可')
}

/**
 * The link to a product's document. Its file is stored under the name `newFileName`. `sourceFileName` is the name for
 * officers, here that of the product.
 */
function productDocument({ downloadPath, pubProdName }: FeedProduct, newFileName: string) {
  return storedDocument({
    navTitle: '产品信息预览',
    downloadPath,
    newFileName,
    sourceFileName: pubProdName,
  })
}

/** Whether the record names the standard that the feed follows. Such a record has no document. */
export const hasStandard = ({ dataSource }: FeedApproval) => Number(dataSource) === 2

/** The document of an approval. Its file is named after the approval's number. */
export function approvalDocument(record: FeedApproval) {
  return !!record.approvalNumber && !hasStandard(record) && productDocument(record, record.approvalNumber)
}

/** The product's label. `labelLegend` is the name of its file. */
export function filingDocument(record: FeedFiling) {
  return !!record.labelLegend && productDocument(record, record.labelLegend)
}

/** What an inspection or a case takes over from a feed that officers proceed against. */
export const illegalFeed = {
  lawTypeName: '饲料',
  product: ({ pubProdName, qyName, licenceNum }: FeedProduct) => ({
    name: pubProdName,
    company: qyName,
    companyCode: licenceNum,
  }),
}
