import { get } from '../operation'
import { PDT_PATH } from '../paths'
import { detailApi, endingApi, lookupApi, registryApi, type LookupQuery, type Narrowable } from './hub'

const BEAST = '/app/pdt/beast/'

export interface DrugMaker {
  pdtBeastSyscqyId: string
  qymc: string
  /** The number of the production licence. */
  xkzh: string
  /** Numbers of the GMP certificates, joined by ",". */
  gmpZsh: string
  /** A former name. */
  cym: string
  /** The enterprise's code. */
  qydm: string
  isXkzh: number
  isGmp: number
  isPzwh: number
  isSyjdcjjg: number
}

export interface ProductionLicense {
  qymc: string
  xkzh: string
  scfw: string
  scdz: string
  fzrq: string
  yxqz: string
}

export interface GmpCertificate {
  pdtBeastGmpId: string
  gmpQymc: string
  gmpZsh: string
  gmpScdz: string
  gmpYsfw: string
  gmpGgrq: string
  gmpSxrq: string
  remark: string
}

const MAKERS = BEAST + 'pdtBeastSyscqy'
export const beastSyscqyApi = {
  ...lookupApi<DrugMaker>(MAKERS),
  detailByLicenseNo: get<{ xkzh: string }, ProductionLicense>(PDT_PATH + MAKERS + '/queryByXkzh'),
  detailByGMPqydm: get<{ gmpQydm: string }, GmpCertificate[]>(PDT_PATH + MAKERS + '/listGmp'),
  detailGMPById: get<{ id: string }, GmpCertificate>(PDT_PATH + MAKERS + '/queryGmpById'),
  detailGMPByName: get<{ gmpZsh: string }, GmpCertificate>(PDT_PATH + MAKERS + '/queryGmpByZsh'),
}

/** A dealer's licence. */
export interface DrugDealerLicense {
  pdtBeastSyjyxkzId: string
  xkzh: string
  qymc: string
  fddbr: string
  fddbrzz: string
  jydz: string
  jyfw: string
  fzrq: string
  fzjg: string
  yxqz: string
  isExpire: number
}

export const beastSyjyxkzApi = endingApi<DrugDealerLicense>(BEAST + 'pdtBeastSyjyxkz')

export interface DrugApproval {
  pdtBeastSycppzwhId: string
  pzwh: string
  qymc: string
  /** The generic name. */
  tym: string
  /** The trade name. */
  spm: string
  gg: string
  pzrq: string
  yxq: string
  sxyy: string
  bgqk: string
  isExpire: number
  isSyscqy: number
  isSybqsms: number
  isSygjbz: number
  isSyswzppqfgl: number
  isHyjdcjjg: number
  isSyjdcjjg: number
}

/** What the traceability system holds for the code on one package. */
export interface TracedPackage {
  cpname: string
  qyname: string
  yplxname: string
  jxname: string
  pzwh: string
  ph: string
  scrq: string
  sxrq: string
  specification: string
  mintagunit: string
  minpackunit: string
  tagratio: string
  tmjb: string
  cxcs: string
}

const APPROVALS = BEAST + 'pdtBeastSycppzwh'
export const beastSycppzwhApi = {
  ...endingApi<DrugApproval>(APPROVALS),
  scanVeterinaryCode: get<{ qrLink: string }, { pzwh: string; pdtBeastTmcpxxVO: TracedPackage } | null>(
    PDT_PATH + APPROVALS + '/scanCode',
  ),
}

/** A stored document; without a stored name there is none. */
export interface DrugDocument {
  /** The name under which it is shown. */
  fjm: string
  downloadPath: string
  newFileName: string
  sourceFileName: string
}

export interface DrugStandard extends DrugDocument {
  pdtBeastSygjbzId: string
  bzmc: string
  gg: string
  bzbm: string
  bz: string
}

export const beastSygjbzApi = lookupApi<DrugStandard>(BEAST + 'pdtBeastSygjbz')

export interface ImportedDrug {
  pdtBeastJksyzcId: string
  zsh: string
  symc: string
  scqymc: string
  sccmc: string
  sccdz: string
  yxqx: string
  gg: string
  syz: string
  ggh: string
  ggrq: string
  bz: string
  isExpire: number
  isJksybqsms: number
  isJksyby: number
}

export const beastJksyzcApi = endingApi<ImportedDrug>(BEAST + 'pdtBeastJksyzc')

export interface NewDrug {
  pdtBeastGnxsyzcId: string
  zsh: string
  xsymc: string
  /** Who developed it: names joined by "、". */
  yzdw: string
  /** For each of them "1" when it is a known manufacturer, joined alike. */
  isSyscqy: string
  lb: string
  ggh: string
  ggrq: string
  gg: string
  syz: string
  bz: string
  isGnsybqsms: number
  isLcsysp: number
}

const NEW_DRUGS = BEAST + 'pdtBeastGnxsyzc'
export const beastGnxsyzcApi = {
  ...lookupApi<NewDrug, {}, Narrowable<NewDrug, 'lb'>>(NEW_DRUGS),
  listByOption: get<LookupQuery & { lb?: string }, NewDrug[]>(PDT_PATH + NEW_DRUGS + '/selectByCondition'),
}

/** A released batch of an imported biological product. */
export interface ImportedBatch {
  pdtBeastJksybyId: string
  zczsh: string
  cpmc: string
  scqy: string
  ph: string
  dljg: string
  gg: string
  sxrq: string
  qfjg: string
  qfrq: string
  isZsh: number
  isExpire: number
}

export const beastJksybyApi = endingApi<ImportedBatch>(BEAST + 'pdtBeastJksyby')

export interface DomesticBatch {
  beastSyswzppqfglId: string
  pzwh: string
  cpmc: string
  ph: string
  scqy: string
  sxrq: string
  qfjg: string
  qfrq: string
  gg: string
  isPzwh: number
  isSyscqy: number
  isSybqsms: number
  isExpire: number
}

export const beastSyswzppqfglApi = endingApi<DomesticBatch>(BEAST + 'pdtBeastSyswzppqfgl')

export interface ClinicalTrial {
  pdtBeastLcsyspId: string
  pjh: string
  xmmc: string
  sqdwmc: string
  szcpph: string
  szcpsl: string
  nlcsydd: string
  yxqx: string
  isExpire: number
}

export const beastLcsyspApi = endingApi<ClinicalTrial>(BEAST + 'pdtBeastLcsysp')

/** A sample that was taken in supervision, and what the laboratory found. */
export interface DrugSample {
  cpwh: string
  cpmc: string
  bcscqy: string
  bcydwmc: string
  ph: string
  nd: string
  jd: string
  /** The items that did not conform. */
  bhgxm: string
  jydw: string
  bz: string
  isPzwh: number
  isSybqsms: number
  isSyscqy: number
}

export interface ChemicalSample extends DrugSample {
  pdtBeastHyjdcjjgId: string
  yylb: string
  spm: string
  hylx: string
}

export interface CrudeSample extends DrugSample {
  pdtBeastSyjdcjjgId: string
  jyxm: string
  jyyj: string
  sylx: string
}

type SampleQuery = LookupQuery & { nd?: string; jd?: number | '' }

const CHEMICAL_SAMPLES = BEAST + 'pdtBeastHyjdcjjg'
export const beastHyjdcjjgApi = {
  ...lookupApi<ChemicalSample, {}, Narrowable<ChemicalSample, 'nd' | 'jd' | 'hylx'>>(CHEMICAL_SAMPLES),
  listByOption: get<SampleQuery & { hylx?: string }, ChemicalSample[]>(
    PDT_PATH + CHEMICAL_SAMPLES + '/selectByCondition',
  ),
}

const CRUDE_SAMPLES = BEAST + 'pdtBeastSyjdcjjg'
export const beastSyjdcjjgApi = {
  ...lookupApi<CrudeSample, {}, Narrowable<CrudeSample, 'nd' | 'jd' | 'sylx'>>(CRUDE_SAMPLES),
  listByOption: get<SampleQuery & { sylx?: string }, CrudeSample[]>(
    PDT_PATH + CRUDE_SAMPLES + '/selectByCondition',
  ),
}

/** A drug's label and package insert. */
export interface DrugInsert extends DrugDocument {
  id: string
  typeId: string
  tym: string
  gg: string
  fjsm: string
}

const INSERTS = BEAST + 'pdtBeastSybqsms'
export const beastSybqsmsApi = {
  ...registryApi<DrugInsert>(INSERTS),
  detail: get<{ id: string; typeId: string }, DrugInsert>(PDT_PATH + INSERTS + '/getById'),
}

/** What a manufacturer or dealer uploads of its store. Each kind fills the fields that it has. */
export interface StorageRecord {
  id: string
  qymc: string
  tym: string
  ph: string
  scsj: string
  scrq: string
  yxq: string
  sl: string
  gg?: string
  czy?: string
  rkrq?: string
  ckrq?: string
  tkrq?: string
  shdw?: string
  zxdmdw?: string
  zzxbzdw?: string
  zxtmdwyzxbzdw?: string
  tmbzbl?: string
  checker?: string
  shrq?: string
}

/** Without one the newest counts. */
type ByMonth = { scsjStr?: string }

/** Records are kept by the month of their upload, whose text the back end makes. */
function storageRecordApi(resource: string) {
  const entity = BEAST + resource
  return {
    ...registryApi<StorageRecord, ByMonth, { data: StorageRecord[]; month: string[] }>(entity),
    conditionList: get<LookupQuery & ByMonth, StorageRecord[]>(PDT_PATH + entity + '/selectByCondition'),
    getMonthList: get<void, string[]>(PDT_PATH + entity + '/getMonth'),
    ...detailApi<StorageRecord, { id: string } & ByMonth>(entity),
  }
}

export type StorageRecordApi = ReturnType<typeof storageRecordApi>

export const enterpriseInnerStorageProdApi = storageRecordApi('pdtBeastSyscqyrk')
export const enterpriseOuterStorageProdApi = storageRecordApi('pdtBeastSyscqyck')
export const enterpriseBackStorageProdApi = storageRecordApi('pdtBeastSyscqytk')
export const enterpriseInnerStorageLicenseApi = storageRecordApi('pdtBeastSyjyqyrk')
export const enterpriseOuterStorageLicenseApi = storageRecordApi('pdtBeastSyjyqyck')
