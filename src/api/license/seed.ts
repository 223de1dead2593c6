import { get, type Page, type PageQuery } from '../operation'
import { PDT_PATH } from '../paths'
import { detailApi, lookupApi, registryApi, totalsApi } from './hub'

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
  qrLike: string
}

/** One line of the deputy certificate, which also carries the licence's heading. */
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
  qrLike: string
  /** Which of the three tables the certificate has. */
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

/** 1 where the other registry has something of the variety. */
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
  commerce?: string
}

/** Where a variety was introduced, as its own record tells it. */
export interface VarietyIntroduction {
  pdtSeedBootRecordsId: string
  recordNum: string
  recordName: string
  recordArea: string
  remark: string
  /** 1: its title stands out. */
  currentExpand?: number
}

interface VarietyRecord extends VarietyLinks {
  linkCommerce: number
  pdtSeedBootRecordsList: VarietyIntroduction[]
}

export interface ApprovedVariety extends VarietyRecord {
  pdtSeedChecksId: string
  judgementNo: string
  varietyName: string
  /** The crop's name, in spite of its own. */
  cropId: string
  judgementYear: string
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

const UNPACKED = SEED + 'pdtSeedOperanotpack'
type Found<R> = { records: R[]; total: number }

export const seedBranchApi = lookupApi<BranchFiling>(SEED + 'pdtSeedOperabranch')
export const seedConsignedApi = lookupApi<SaleFiling, {}, Found<SaleFiling>>(SEED + 'pdtSeedOperaconagen')
export const seedUnpackedApi = {
  ...lookupApi<SaleFiling, { cropName?: string }, Found<SaleFiling>>(UNPACKED),
  listByLicense: get<PageQuery & { license: string }, Found<SaleFiling>>(
    PDT_PATH + UNPACKED + '/getByLicense',
  ),
  listByVarietyName: get<PageQuery & { varietyName: string; cropName?: string }, Found<SaleFiling>>(
    PDT_PATH + UNPACKED + '/getByVarietyName',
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
  type: string
  /** "2" a grant, "4" a later affair. */
  typeCode: string
  pubType: string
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
