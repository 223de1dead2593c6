import { get } from '../operation'
import { PDT_PATH } from '../paths'
import { expiringLookupApi, lookupApi, totalsApi } from './hub'

const PESTICIDE = '/app/pdt/pesticide/'

/** An active ingredient of a product. */
export interface Constituent {
  constituentCode: string
  constituentCn: string
  constituentEn: string
  content: string
  contentUnit: string
  /** 1 if `getConstituent` answers more about it. */
  linkEffective: number
}

interface PesticideUse {
  cropsCode: string
  cropsName: string
  controlObjects: string
  dosage: string
  useMethod: string
}

export interface PesticideRegister {
  pdtPesticideRegisterId: string
  certificateCode: string
  pesticideName: string
  pesticideCategory: string
  /** The form of the product, such as a powder, in spite of the field's name. */
  dosage: string
  totalContent: string
  toxicity: string
  registerDay: string
  validLastDay: string
  status: string
  /** 1 once the registration has expired. */
  isExpire: number
  /** "1" banned, "2" restricted. */
  disabled: string
  /** Empty when nothing is known of the holder. */
  holderId: string
  holderName: string
  remark: string
  constituents: Constituent[]
  dosageinfos: PesticideUse[]
}

/** What is known of one active ingredient. */
export interface PesticideEffective {
  cnAbbrName: string
  enName: string
  cnOtherName: string
  enOtherName: string
  /** The number of its CA registration. */
  caNumber: string
  /** The molecular formula. */
  element: string
  tox: string
  /** How much of it a person may take in a day. */
  dailyCount: string
  actCategory: string
  chemCate: string
  actMode: string
  acuteOral: string
  acuteSkin: string
  /** The method of analysis. */
  parser: string
  /** How it behaves in soil and water. */
  keep: string
  /** What it does to life in water. */
  bio: string
  bee: string
  /** What it does to the natural enemies of pests. */
  enemy: string
  foreignTox: string
  chemName: string
  /** Why it is banned or restricted. */
  stopReason: string
  /** What the ban covers. */
  stopCase: string
  /** What the restriction covers. */
  limitCase: string
  property: string
  actTrait: string
  poisoningSymptom: string
  firstAid: string
  notes: string
}

const REGISTERS = PESTICIDE + 'pdtPesticideRegister'
export const pesticideRegisterApi = {
  /** With `pdtPesticideRegisterId`, `list` answers that product alone. */
  ...lookupApi<PesticideRegister, { pdtPesticideRegisterId?: string }>(REGISTERS),
  ...totalsApi(REGISTERS),
  /** `qrLink` is the scanned code. Answers nothing when no product carries it. Some apps also send an empty `code`. */
  scanPesticideCode: get<{ qrLink: string; code?: string }, PesticideRegister | null>(
    PDT_PATH + REGISTERS + '/getByQrLink',
  ),
  /** Both names must fit. */
  getConstituent: get<{ enName: string; cnAbbrName: string }, PesticideEffective>(
    PDT_PATH + PESTICIDE + 'pdtPesticideEffective/queryByName',
  ),
}

/** The enterprise that holds a registration, with its licences. */
export interface PesticideHolder {
  enterpriseName: string
  creditCode: string
  address: string
  productionLicenseCode: string
  pdtPesticideProId: string
  businessLicenseCode: string
  pdtPesticideBusiId: string
}

export const pesticideHolderApi = {
  enterpriseDetail: get<{ enterpriseName: string }, PesticideHolder | undefined>(
    PDT_PATH + PESTICIDE + 'pdtPesticideHolder/queryByEnterpriseName',
  ),
}

/** An active ingredient that is banned or restricted. */
export interface PesticideBan {
  pdtPesticideDisableId: string
  chineseName: string
  englishName: string
  /** "1" banned, anything else restricted. */
  type: string
  reason: string
  time: string
  plantName: string
  accordanceWith: string
  description: string
  remark: string
}

const BANS = PESTICIDE + 'pdtPesticideDisable'
export const pesticideDisableApi = {
  ...lookupApi<PesticideBan>(BANS),
  /** The bans of all active ingredients of a registered pesticide. */
  listByRegister: get<{ pdtPesticideRegisterId: string }, PesticideBan[]>(
    PDT_PATH + BANS + '/getByRegisterId',
  ),
}

export interface PesticideProdLicense {
  pdtPesticideProId: string
  licenceCode: string
  isExpire: number
  /** "1" if the maker's pesticides are banned, "2" if they are restricted. */
  disabled: string
  enterpriseName: string
  creditCode: string
  expiryDateString: string
  licenceStatus: string
  firstApprovalDateString: string
  approvalDateString: string
  issuer: string
  legalPerson: string
  abode: string
  contactPerson: string
  contactTel: string
  /** 1 if the enterprise has registered pesticides. */
  linkRegister: number
  pdtPesticideProAddressDTOList: { productAddress: string; pesticideCategoryType: string }[]
}

export const pesticideProdLicenseApi = expiringLookupApi<PesticideProdLicense>(PESTICIDE + 'pdtPesticidePro')

export interface PesticideSaleLicense {
  pdtPesticideBusiId: string
  licenceCode: string
  isExpire: number
  enterpriseName: string
  creditCode: string
  businessScope: string
  expiryDateStartString: string
  expiryDateString: string
  licenseStatusCode: string
  issuer: string
  approvalDateString: string
  legalPerson: string
  establishedTimeString: string
  abode: string
  businessPlace: string
  storePlace: string
  contactPerson: string
  contactTel: string
  contactPhone: string
}

export const pesticideSaleLicenseApi = expiringLookupApi<PesticideSaleLicense>(PESTICIDE + 'pdtPesticideBusi')
