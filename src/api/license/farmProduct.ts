import { get } from '../operation'
import { PDT_PATH } from '../paths'
import { expiringLookupApi, registryApi } from './hub'

const FARM = '/app/pdt/farm/'

export interface PollutionFreeProduct {
  pdtFarmPollutionId: string
  certificateId: string
  applicantFullname: string
  productName: string
  areaCode: string
  areaName: string
  /** In tonnes. */
  annualOutput: string
  /** The first and the last day on which the certificate holds, as one text. */
  certificateDateStr: string
  industryTypeName: string
  /** 1 once the certificate has expired. */
  isExpire: number
}

export const farmPollutionApi = expiringLookupApi<PollutionFreeProduct>(FARM + 'pdtFarmPollution')

export interface GeographicalIndication {
  pdtFarmGeographyMarkId: string
  name: string
  areaName: string
  certiNo: string
  owner: string
  registeYear: string
  proDetail: string
  natureHumanity: string
  /** The region in which it is produced. */
  safeRange: string
  /** What distinguishes the product. */
  proModel: string
  /** How it is produced. */
  production: string
  packageSign: string
  assortment: string
  prodCate: string
}

export const farmGeographyMarkApi = {
  ...registryApi<GeographicalIndication>(FARM + 'pdtFarmGeographyMark'),
  // This one alone lies outside "/app".
  detail: get<{ id: string }, GeographicalIndication>(PDT_PATH + '/pdt/farm/pdtFarmGeographyMark/getById'),
}

export interface GreenFood {
  pdtFarmGreensId: string
  markNumber: string
  entName: string
  regLabel: string
  proName: string
  proType: string
  ton: string
  entCode: string
  address: string
  /** The code of the enterprise as an organisation. */
  eduCode: string
  phone: string
  zip: string
  /** The first and the last day on which the certificate holds, as one text. */
  validTerm: string
  /** 1 once the certificate has expired. */
  isExpire: number
}

export const farmGreensApi = expiringLookupApi<GreenFood>(FARM + 'pdtFarmGreens')
