import { get } from '../operation'
import { PDT_PATH } from '../paths'
import {
  detailApi,
  expiringLookupApi,
  lookupApi,
  registryApi,
  type LookupQuery,
  type Narrowable,
} from './hub'

/**
 * The registries of veterinary drugs. Most of their fields are named by the initials of Chinese words, which stand
 * beside them. `isExpire` is 1 once a record has expired. Any other flag `is…` is 1 if another registry has something
 * about the record, so that the app shows a link to it.
 */

const BEAST = '/app/pdt/beast/'

export interface DrugMaker {
  pdtBeastSyscqyId: string
  qymc: string // 企业名称
  xkzh: string // 许可证号
  /** Numbers of the GMP certificates, joined by ",". */
  gmpZsh: string // GMP证书号
  cym: string // 曾用名
  qydm: string // 企业代码
  isXkzh: number
  isGmp: number
  isPzwh: number
  isSyjdcjjg: number
}

export interface ProductionLicense {
  qymc: string // 企业名称
  xkzh: string // 许可证号
  scfw: string // 生产范围
  scdz: string // 生产地址
  fzrq: string // 发证日期
  yxqz: string // 有效期至
}

export interface GmpCertificate {
  pdtBeastGmpId: string
  gmpQymc: string // 企业名称
  gmpZsh: string // GMP证书号
  gmpScdz: string // 生产地址
  gmpYsfw: string // 验收范围
  gmpGgrq: string // 公告日期
  gmpSxrq: string // 失效日期
  remark: string
}

const MAKERS = BEAST + 'pdtBeastSyscqy'
export const beastSyscqyApi = {
  ...lookupApi<DrugMaker>(MAKERS),
  detailByLicenseNo: get<{ xkzh: string }, ProductionLicense>(PDT_PATH + MAKERS + '/queryByXkzh'),
  detailByGMPqydm: get<{ gmpQydm: string }, GmpCertificate[]>(PDT_PATH + MAKERS + '/listGmp'),
  detailGMPById: get<{ id: string }, GmpCertificate>(PDT_PATH + MAKERS + '/queryGmpById'),
  /** By the number of the certificate, in spite of the operation's name. */
  detailGMPByName: get<{ gmpZsh: string }, GmpCertificate>(PDT_PATH + MAKERS + '/queryGmpByZsh'),
}

export interface DrugDealerLicense {
  pdtBeastSyjyxkzId: string
  xkzh: string // 许可证号
  qymc: string // 企业名称
  fddbr: string // 法定代表人
  fddbrzz: string // 法定代表人住址
  jydz: string // 经营地址
  jyfw: string // 经营范围
  fzrq: string // 发证日期
  fzjg: string // 发证机关
  yxqz: string // 有效期至
  isExpire: number
}

export const beastSyjyxkzApi = expiringLookupApi<DrugDealerLicense>(BEAST + 'pdtBeastSyjyxkz')

export interface DrugApproval {
  pdtBeastSycppzwhId: string
  pzwh: string // 批准文号
  qymc: string // 企业名称
  tym: string // 通用名
  spm: string // 商品名
  gg: string // 规格
  pzrq: string // 批准日期
  yxq: string // 有效期
  sxyy: string // 失效原因
  bgqk: string // 变更情况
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
  cpname: string // 产品名称
  qyname: string // 企业名称
  yplxname: string // 药品类型
  jxname: string // 剂型
  pzwh: string // 批准文号
  ph: string // 批号
  scrq: string // 生产日期
  sxrq: string // 失效日期
  specification: string
  mintagunit: string // 最小贴码单位
  minpackunit: string // 最小包装单位
  tagratio: string // 贴码包装比例
  tmjb: string // 贴码级别
  cxcs: string // 查询次数
}

const APPROVALS = BEAST + 'pdtBeastSycppzwh'
export const beastSycppzwhApi = {
  ...expiringLookupApi<DrugApproval>(APPROVALS),
  scanVeterinaryCode: get<{ qrLink: string }, { pzwh: string; pdtBeastTmcpxxVO: TracedPackage } | null>(
    PDT_PATH + APPROVALS + '/scanCode',
  ),
}

/** The file of a record. `newFileName` is the name under which it is stored, and is empty if the record has no file. */
export interface DrugDocument {
  fjm: string // 附件名
  downloadPath: string
  newFileName: string
  sourceFileName: string
}

export interface DrugStandard extends DrugDocument {
  pdtBeastSygjbzId: string
  bzmc: string // 标准名称
  gg: string // 规格
  bzbm: string // 标准编码
  bz: string // 备注
}

export const beastSygjbzApi = lookupApi<DrugStandard>(BEAST + 'pdtBeastSygjbz')

export interface ImportedDrug {
  pdtBeastJksyzcId: string
  zsh: string // 证书号
  symc: string // 兽药名称
  scqymc: string // 生产企业名称
  sccmc: string // 生产厂名称
  sccdz: string // 生产厂地址
  yxqx: string // 有效期限
  gg: string // 规格
  syz: string // 适应症
  ggh: string // 公告号
  ggrq: string // 公告日期
  bz: string // 备注
  isExpire: number
  isJksybqsms: number
  isJksyby: number
}

export const beastJksyzcApi = expiringLookupApi<ImportedDrug>(BEAST + 'pdtBeastJksyzc')

export interface NewDrug {
  pdtBeastGnxsyzcId: string
  zsh: string // 证书号
  xsymc: string // 新兽药名称
  /** The names of those who developed it, joined by "、". */
  yzdw: string // 研制单位
  /** For each of these names "1" if the registry of manufacturers has it; joined by "、", too. */
  isSyscqy: string
  lb: string // 类别
  ggh: string // 公告号
  ggrq: string // 公告日期
  gg: string // 规格
  syz: string // 适应症
  bz: string // 备注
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
  zczsh: string // 注册证书号
  cpmc: string // 产品名称
  scqy: string // 生产企业
  ph: string // 批号
  dljg: string // 代理机构
  gg: string // 规格
  sxrq: string // 失效日期
  qfjg: string // 签发结果
  qfrq: string // 签发日期
  /** 1 if the registry of imported drugs has the certificate. */
  isZsh: number
  isExpire: number
}

export const beastJksybyApi = expiringLookupApi<ImportedBatch>(BEAST + 'pdtBeastJksyby')

export interface DomesticBatch {
  beastSyswzppqfglId: string
  pzwh: string // 批准文号
  cpmc: string // 产品名称
  ph: string // 批号
  scqy: string // 生产企业
  sxrq: string // 失效日期
  qfjg: string // 签发结果
  qfrq: string // 签发日期
  gg: string // 规格
  isPzwh: number
  isSyscqy: number
  isSybqsms: number
  isExpire: number
}

export const beastSyswzppqfglApi = expiringLookupApi<DomesticBatch>(BEAST + 'pdtBeastSyswzppqfgl')

export interface ClinicalTrial {
  pdtBeastLcsyspId: string
  pjh: string // 批件号
  xmmc: string // 项目名称
  sqdwmc: string // 申请单位名称
  szcpph: string // 试制产品批号
  szcpsl: string // 试制产品数量
  nlcsydd: string // 拟临床试验地点
  yxqx: string // 有效期限
  isExpire: number
}

export const beastLcsyspApi = expiringLookupApi<ClinicalTrial>(BEAST + 'pdtBeastLcsysp')

/** A sample that was taken in supervision, and what the laboratory found. */
export interface DrugSample {
  cpwh: string // 产品文号
  cpmc: string // 产品名称
  bcscqy: string // 生产企业
  bcydwmc: string // 被抽样单位名称
  ph: string // 批号
  nd: string // 年度
  jd: string // 季度
  bhgxm: string // 不合格项目
  jydw: string // 检验单位
  bz: string // 备注
  isPzwh: number
  isSybqsms: number
  isSyscqy: number
}

/** A sample of a chemical drug (化药). */
export interface ChemicalSample extends DrugSample {
  pdtBeastHyjdcjjgId: string
  yylb: string // 用药类别
  spm: string // 商品名
  hylx: string // 结果类型
}

/** A sample of a crude drug (生药). */
export interface CrudeSample extends DrugSample {
  pdtBeastSyjdcjjgId: string
  jyxm: string // 检验项目
  jyyj: string // 检验依据
  sylx: string // 结果类型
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
  tym: string // 通用名
  gg: string // 规格
  fjsm: string // 附件说明
}

const INSERTS = BEAST + 'pdtBeastSybqsms'
export const beastSybqsmsApi = {
  ...registryApi<DrugInsert>(INSERTS),
  detail: get<{ id: string; typeId: string }, DrugInsert>(PDT_PATH + INSERTS + '/getById'),
}

/**
 * Drugs that a manufacturer or dealer took into its store, sent out or got back. The optional fields depend on which of
 * these it was.
 */
export interface StorageRecord {
  id: string
  qymc: string // 企业名称
  tym: string // 通用名
  ph: string // 批号
  scsj: string // 上传时间
  scrq: string // 生产日期
  yxq: string // 有效期
  sl: string // 数量
  gg?: string // 规格
  czy?: string // 操作员
  rkrq?: string // 入库日期
  ckrq?: string // 出库日期
  tkrq?: string // 退库日期
  shdw?: string // 收货单位
  zxdmdw?: string // 最小代码单位
  zzxbzdw?: string // 最小包装单位
  zxtmdwyzxbzdw?: string // 最小贴码单位与最小包装单位比
  tmbzbl?: string // 贴码包装比例
  checker?: string // 审核人
  shrq?: string // 审核日期
}

/** The month that is searched; if it is missing, the newest one. */
type ByMonth = { scsjStr?: string }

/**
 * Records are listed by the month of their upload. The back end answers the months as texts, and the app sends the
 * chosen one back as it is.
 */
function storageRecordApi(resource: string) {
  const registryPath = BEAST + resource
  return {
    ...registryApi<StorageRecord, ByMonth, { data: StorageRecord[]; month: string[] }>(registryPath),
    conditionList: get<LookupQuery & ByMonth, StorageRecord[]>(
      PDT_PATH + registryPath + '/selectByCondition',
    ),
    getMonthList: get<void, string[]>(PDT_PATH + registryPath + '/getMonth'),
    ...detailApi<StorageRecord, { id: string } & ByMonth>(registryPath),
  }
}

export type StorageRecordApi = ReturnType<typeof storageRecordApi>

// `Inner` stands for what was taken into the store, `Outer` for what was sent out, and `Back` for what came back.
// `Prod` are the manufacturers, `License` the dealers.
export const enterpriseInnerStorageProdApi = storageRecordApi('pdtBeastSyscqyrk')
export const enterpriseOuterStorageProdApi = storageRecordApi('pdtBeastSyscqyck')
export const enterpriseBackStorageProdApi = storageRecordApi('pdtBeastSyscqytk')
export const enterpriseInnerStorageLicenseApi = storageRecordApi('pdtBeastSyjyqyrk')
export const enterpriseOuterStorageLicenseApi = storageRecordApi('pdtBeastSyjyqyck')
