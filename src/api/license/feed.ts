import { expiringLookupApi, lookupApi } from './hub'

const FEED = '/app/pdt/feed/'

/** The registration certificate of an imported feed or feed additive. */
export interface FeedRegister {
  pdtFeedRegistersId: string
  regNumber: string
  /** 0 a first certificate, otherwise a renewed one. */
  isRenew: number
  /** The common name of the product. */
  comName: string
  /** Its trade name. */
  name: string
  proType: string
  useRange: string
  entName: string
  changeContent: string
  /** The former name of what was renamed, and next its new name. */
  srcName: string
  changeName: string
  notifyNum: string
  notifyAt: string
  expiredAt: string
  remark: string
  /** 1 once it has expired. */
  isExpire: number
}

/** Which certificates are searched; an empty text is all of them. */
type ByRenewal = { isRenew?: number | '' }

export const feedRegistersApi = expiringLookupApi<FeedRegister, ByRenewal>(FEED + 'pdtFeedRegisters')

export interface FeedLicense {
  pdtFeedLicensesId: string
  licenceNum: string
  licTypeName: string
  /** The enterprise ("qy") that has the licence, and next its legal representative. */
  qyName: string
  frName: string
  qyRegAddr: string
  qyProdAddr: string
  licStateName: string
  pubProdName: string
  sendAt: string
  expiredAt: string
  notifyNum: string
  notifyAt: string
  changeContent: string
  cancelCause: string
  remark: string
  /** 1 once it has expired. */
  isExpire: number
  /** 1 if products under this licence have approvals. */
  linkApproval: number
  /** 1 if products under this licence have been filed. */
  linkFiling: number
}

export const feedLicensesApi = expiringLookupApi<FeedLicense>(FEED + 'pdtFeedLicenses')

/** The fields that approvals and filings of a product have in common. */
export interface FeedProduct {
  /** The number of the producer's licence. */
  licenceNum: string
  /** The producer. */
  qyName: string
  pubProdName: string
  /** The folder of the product's document. */
  downloadPath: string
  /** 1 if the registry of licences has that licence. */
  linkLicenses: number
}

export interface FeedApproval extends FeedProduct {
  pdtFeedApprovalNumberId: string
  /** Also the name of the file with the product's document. */
  approvalNumber: string
  /** 2 for records that come with their standard and without a document. */
  dataSource: number
  executeStandard: string
  approvalDate: string
}

export const feedApprovalNumberApi = lookupApi<FeedApproval>(FEED + 'pdtFeedApprovalNumber')

export interface FeedFiling extends FeedProduct {
  pdtFeedProFilingId: string
  /** The name of the file with the product's label. */
  labelLegend: string
  filingDate: string
}

export const feedProFilingApi = lookupApi<FeedFiling>(FEED + 'pdtFeedProFiling')
