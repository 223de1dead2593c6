import { get, type Page, type PageQuery } from '../operation'
import { PDT_PATH } from '../paths'
import { detailApi, lookupApi, registryApi, totalsApi } from './hub'

/**
 * In these records a flag `link…` is 1 if another registry has something about the record. The app then shows a link:
 *
 * - `linkChecks` to approved varieties, `linkRegisters` to registered ones, `linkStops` to those that may no longer be
 *   promoted, `linkRecords` to introductions into other regions, `linkSafes` to variety rights;
 * - `linkLicenses` and `linkDegBranches` to licences, `linkOperabranch` to the branches of their holders;
 * - `linkOperaconagen` to seed sold on consignment, `linkOperanotpack` to seed sold without repackaging.
 */

const SEED = '/app/pdt/seed/'

/** A seed production and operation licence. */
export interface SeedLicense {
  pdtSeedLicensesId: string
  outLicense: string
  entName: string
  runRange: string
  issuingAuthority: string
  initialSendAt: string
  sendAt: string
  expiredAt: string
  status: string
  isExpire: number
  remark: string
  creditCode: string
  /** The number by which filings name the licence. The app shows `outLicense`. */
  license: string
  linkSafes: number
  linkOperabranch: number
  linkOperaconagen: number
  linkOperanotpack: number
}

/** The licence as its main certificate prints it. */
export interface MainCertificate {
  outLicense: string
  /** The number's four parts, separated by blanks. */
  outLicenseSplit: string
  entName: string
  address: string
  legalPerson: string
  runRange: string
  runMode: string
  effectArea: string
  expiredAt: string
  creditCode: string
  sendAt: string
  issuingAuthority: string
  notifyNum: string
  /** The address of a picture: the code that is printed on the certificate. Empty if it has none. */
  qrLike: string
}

/** One line of the deputy certificate. Each repeats what the certificate says only once, from `entName` on. */
export interface DeputyEntry {
  sortNo: number
  plantCate: string
  seedType: string
  name: string
  /** The variety's approval or registration number. */
  numbe: string
  transgeneCertNo: string
  seedExpiredAt: string
  productionAddress: string
  remark: string
  linkChecks: number
  linkRegisters: number
  pdtSeedLicensesId: string
  entName: string
  outLicense: string
  sendAt: string
  expiredAt: string
  operator: string
  printAt: string
  /** The address of a picture, as on the main certificate. */
  qrLike: string
  /** Which of three tables the certificate has; two of them are for genetically modified varieties. */
  isTransgene: number | string
  licenseName: string
}

const LICENSES = SEED + 'pdtSeedLicenses'
export const seedLicenseApi = {
  ...registryApi<SeedLicense>(LICENSES),
  ...totalsApi(LICENSES),
  ...detailApi<SeedLicense, { id?: string; creditCode?: string; license?: string }>(LICENSES),
  mainBook: get<{ pdtSeedLicensesId: string }, MainCertificate>(PDT_PATH + LICENSES + '/queryMainById'),
  deputyBook: get<PageQuery & { pdtSeedLicensesId: string; searchKey: string }, Page<DeputyEntry>>(
    PDT_PATH + LICENSES + '/listDeputy',
  ),
}

/** A variety that may no longer be promoted. */
export interface SeedStop {
  pdtSeedStopsId: string
  varietyName: string
  number: string
  cropName: string
  applyName: string
  stopArea: string
  stopsAt: string
  notifiedNum: string
  notifiedAt: string
  remark: string
  dataSources: string
  linkChecks: number
  linkRegisters: number
}

const STOPS = SEED + 'pdtSeedStops'
export const seedStopApi = {
  ...registryApi<SeedStop>(STOPS),
  ...detailApi<SeedStop, { id?: string; number?: string }>(STOPS),
}

export interface VarietyLinks {
  linkStops: number
  linkLicenses: number
  linkRecords: number
  linkSafes: number
  linkOperaconagen: number
  linkOperanotpack: number
}

/** 1 an approved variety, 2 a registered one, 3 a record that is only a text. */
type VarietyKind = 1 | 2 | 3

export interface SeedVariety extends VarietyLinks {
  id: string
  typeId: VarietyKind
  varietyName: string
  number: string
  cropName: string
  applyName: string
  /** The text of a record that is only a text. */
  commerce?: string
}

/** The introduction of a variety to another region, as the variety's own record shows it. */
export interface VarietyIntroduction {
  pdtSeedBootRecordsId: string
  recordNum: string
  recordName: string
  recordArea: string
  remark: string
  /** 1 if the back end wants the title to be highlighted. */
  currentExpand?: number
}

interface VarietyRecord extends VarietyLinks {
  /** 1 if `getCommerceByNumber` answers a longer text about the variety. */
  linkCommerce: number
  pdtSeedBootRecordsList: VarietyIntroduction[]
}

export interface ApprovedVariety extends VarietyRecord {
  pdtSeedChecksId: string
  judgementNo: string
  varietyName: string
  /** The name of the crop, in spite of the field's name. */
  cropId: string
  judgementYear: string
  /** The name of the authority that approved it, in spite of the field's name. */
  judgementRegionId: string
  applyCompany: string
  breedingCompany: string
  varietySource: string
  transgenicTargetTraits: string
  transformantName: string
  transformantOwner: string
  transgenicSafetyCertificateNo: string
  varietyCharacter: string
  outputExpression: string
  plantRequirment: string
  area: string
  judgementSuggestion: string
}

export interface RegisteredVariety extends VarietyRecord {
  pdtSeedRegistersId: string
  registrationNo: string
  varietyName: string
  cropName: string
  registrationYear: string
  applyName: string
  breederName: string
  varietySource: string
  varietyFeature: string
  cultureTechnique: string
  suitableAreaAndSeason: string
  attentions: string
}

/** Names a variety by its id, by its number, or by its name and its crop. */
export interface VarietyKey {
  typeId: string
  id?: string
  number?: string
  varietyName?: string
  cropName?: string
}

const VARIETIES = SEED + 'pdtSeedQuery'
export const seedQueryApi = {
  ...registryApi<SeedVariety>(VARIETIES),
  detail: get<VarietyKey, ApprovedVariety | RegisteredVariety | { text: string }>(
    PDT_PATH + VARIETIES + '/getById',
  ),
  getCommerceByNumber: get<{ number: string }, { text: string }>(
    PDT_PATH + VARIETIES + '/getCommerceByNumber',
  ),
}

/** A branch set up by a licence holder. */
export interface BranchFiling {
  pdtSeedOperabranchId: string
  filingNumber: string
  branchesName: string
  branchesCode: string
  /** The holder of the licence. Of the two fields for its code, either may be filled. */
  degBranchesName: string
  degBranchesnameCode: string
  degBranchesNameCode: string
  auditingDate: string
  linkDegBranches: number
}

/** Seed sold on consignment, or sold without repackaging. */
export interface SaleFiling {
  pdtSeedOperaconagenId?: string
  pdtSeedOperanotpackId?: string
  filingNumber: string
  cropName: string
  varietyName: string
  seedQuantity: string
  /** The shop that sells the seed, and next the holder of the licence. */
  branchesName: string
  degbranchesName: string
  degbusinessLicensenumbers: string
  auditingDate: string
  beginyear?: string
  endyear?: string
  linkChecks: number
  linkRegisters: number
  linkDegBranches: number
}

/** Seed that is sold in the packages in which it came, without repackaging. */
const PACKED_SEED = SEED + 'pdtSeedOperanotpack'
type FilingPage = { records: SaleFiling[]; total: number }

export const seedBranchApi = lookupApi<BranchFiling>(SEED + 'pdtSeedOperabranch')
export const seedConsignedApi = lookupApi<SaleFiling, {}, FilingPage>(SEED + 'pdtSeedOperaconagen')
export const packedSeedApi = {
  ...lookupApi<SaleFiling, { cropName?: string }, FilingPage>(PACKED_SEED),
  listByLicense: get<PageQuery & { license: string }, FilingPage>(PDT_PATH + PACKED_SEED + '/getByLicense'),
  listByVarietyName: get<PageQuery & { varietyName: string; cropName?: string }, FilingPage>(
    PDT_PATH + PACKED_SEED + '/getByVarietyName',
  ),
}

/** An approved variety introduced to another region. */
export interface SeedIntroduction {
  pdtSeedBootRecordsId: string
  number: string
  cropName: string
  varietyName: string
  breederName: string
  suitableArea: string
  recordNum: string
  recordName: string
  recordArea: string
  remark: string
  dataSources: string
  linkChecks: number
  linkRegisters: number
}

const INTRODUCTIONS = SEED + 'pdtSeedBootRecords'
export const seedIntroductionApi = {
  ...registryApi<SeedIntroduction>(INTRODUCTIONS),
  ...totalsApi(INTRODUCTIONS),
  detail: get<{ id: string }, SeedIntroduction>(PDT_PATH + INTRODUCTIONS + '/getById'),
}

/** An announcement of the plant variety rights. */
export interface SeedRight {
  pdtSeedSafesId: string
  appNo: string
  appDate: string
  breedName: string
  cropName: string
  applicant: string
  /** What is announced, in words. */
  type: string
  /** "2" for a grant, "4" for a later affair. Applications have another code. */
  typeCode: string
  /** The kind of a later affair, in words. */
  pubType: string
  /** The state of the application or of the right, in words. */
  state: string
  pubDate: string
  grantNo: string
  grantDate: string
  pubNo: string
  owner: string
  ownerAddress: string
  reason: string
  termiDate: string
  beforeChange: string
  afterChange: string
  linkChecks: number
  linkRegisters: number
}

export const seedProtectApi = lookupApi<SeedRight>(SEED + 'pdtSeedSafes')
