import type {
  ChemicalSample,
  ClinicalTrial,
  CrudeSample,
  DomesticBatch,
  DrugApproval,
  DrugDealerLicense,
  DrugDocument,
  DrugInsert,
  DrugMaker,
  DrugSample,
  DrugStandard,
  GmpCertificate,
  ImportedBatch,
  ImportedDrug,
  NewDrug,
  ProductionLicense,
  StorageRecord,
  TracedPackage,
} from '@/api/license/veterinary'
import { scatteredDay, pick, serial, rowsAtLeast, times, YEAR } from './tools'

/**
 * The registries of veterinary drugs agree with each other: all tell of the same manufacturers and drugs. Their fields
 * are called by the initials of Chinese words, such as `qymc` for 企业名称 (the company's name). Conditions on `i` vary the
 * records: as in real registries, some fields are empty, and some papers have expired.
 *
 * Fields that are 0 in every record, such as `isExpire`, are set by the back end when it answers a record.
 */

const people = ['程牧原', '夏青葙', '苗半夏', '尤白芷', '安远志', '祝当归', '卢茯苓']
const places = ['青穗市', '白溪市', '临禾市', '金垭市', '麦溪县', '芦洲县', '柿林县']
const brands = ['康牧', '瑞禽', '佑畜', '本草', '安欣', '益泽']

type Family = 'chemical' | 'crude' | 'biological'
interface Drug {
  name: string
  family: Family
  form: string
  spec: string
  use: string
}

/** Drugs that differ only by their names, which are separated by blanks. */
const drugsOfKind = (family: Family, form: string, spec: string, use: string, names: string): Drug[] =>
  names.split(' ').map((name) => ({ name, family, form, spec, use }))

const drugs = [
  ...drugsOfKind(
    'chemical',
    '粉剂',
    '100g：10g',
    '用于敏感细菌引起的消化道和呼吸道感染。',
    '阿莫西林可溶性粉 氟苯尼考粉 恩诺沙星可溶性粉 盐酸多西环素可溶性粉 硫酸新霉素可溶性粉 替米考星预混剂',
  ),
  ...drugsOfKind(
    'chemical',
    '注射剂',
    '10ml：0.5g',
    '用于畜禽细菌性疾病及寄生虫病。',
    '伊维菌素注射液 头孢噻呋钠注射剂 氟尼辛葡甲胺注射液 维生素C注射液',
  ),
  ...drugsOfKind(
    'crude',
    '散剂',
    '每袋500g',
    '清热解毒，燥湿止痢。主治湿热泻痢。',
    '白头翁散 黄连解毒散 荆防败毒散 健胃散 板青颗粒 双黄连口服液',
  ),
  ...drugsOfKind(
    'biological',
    '活疫苗',
    '500羽份/瓶',
    '用于预防相应的动物传染病。',
    '鸡新城疫活疫苗 猪瘟活疫苗 鸡马立克氏病活疫苗 小反刍兽疫活疫苗',
  ),
  ...drugsOfKind(
    'biological',
    '灭活疫苗',
    '250ml/瓶',
    '用于预防相应的动物传染病。',
    '禽流感灭活疫苗 猪口蹄疫O型灭活疫苗 兔病毒性出血症灭活疫苗',
  ),
]

/** A name with signs that need care in an address. */
const troublesomeName = '复合维生素B粉 5%A&B(水产用)#1'
drugs.push({ name: troublesomeName, family: 'chemical', form: '粉剂', spec: '100g', use: '维生素补充剂。' })

/** In how many years a paper expires. Papers hold for five years, and every sixth one expired a year ago. */
const yearsLeft = (i: number) => (i % 6 === 5 ? -1 : 1 + (i % 4))

export const drugMakers: DrugMaker[] = times(rowsAtLeast(42), (i) => ({
  pdtBeastSyscqyId: String(31001 + i),
  qymc: `${pick(places, i)}${pick(brands, Math.floor(i / places.length))}${i % 3 ? '动物药业' : '生物制品'}有限公司`,
  xkzh: i % 13 === 12 ? '' : `（${YEAR + yearsLeft(i) - 5}）兽药生产证字${serial(69000 + i, 5)}号`,
  gmpZsh:
    i % 11 === 10
      ? ''
      : times(
          i % 3 === 2 ? 2 : 1,
          (n) => `（${YEAR - 2 - n}）兽药GMP证字${serial(69100 + i * 2 + n, 5)}号`,
        ).join(','),
  cym: i % 4 ? '' : `${pick(places, i)}${pick(brands, i + 1)}兽药厂`,
  qydm: serial(690 + i, 4),
  isXkzh: 0,
  isGmp: 0,
  isPzwh: 0,
  isSyjdcjjg: 0,
}))

const address = (i: number) => `禾川省${pick(places, i)}医药产业园${i + 6}号`

export const productionLicenses: ProductionLicense[] = drugMakers
  .map((maker, i) => ({
    qymc: maker.qymc,
    xkzh: maker.xkzh,
    scfw: pick(['粉剂、散剂、预混剂', '注射剂、口服溶液剂', '细胞毒活疫苗、胚毒灭活疫苗'], i),
    scdz: address(i),
    fzrq: scatteredDay(yearsLeft(i) - 5, i, '-'),
    yxqz: scatteredDay(yearsLeft(i), i, '-'),
  }))
  .filter((one) => one.xkzh)

export const gmpCertificates: (GmpCertificate & { qydm: string })[] = drugMakers.flatMap((maker, i) =>
  maker.gmpZsh
    .split(',')
    .filter(Boolean)
    .map((gmpZsh, n) => ({
      pdtBeastGmpId: String(32001 + i * 2 + n),
      gmpQymc: maker.qymc,
      gmpZsh,
      gmpScdz: address(i),
      gmpYsfw: n ? '中药提取' : pick(['粉剂/预混剂', '最终灭菌小容量注射剂', '胚毒活疫苗'], i),
      gmpGgrq: scatteredDay(-2 - n, i, '-'),
      gmpSxrq: i === 8 ? '' : scatteredDay(n ? -1 : 3, i, i % 2 ? '-' : 'chinese'),
      remark: '',
      qydm: maker.qydm,
    })),
)

export const drugDealers: DrugDealerLicense[] = times(rowsAtLeast(45), (i) => ({
  pdtBeastSyjyxkzId: String(33001 + i),
  xkzh: `（${YEAR + yearsLeft(i) - 5}）兽药经营证字${serial(690100 + i, 8)}号`,
  qymc:
    i === 9
      ? ''
      : `${pick(places, i)}${pick(['兴牧', '惠农', '畜旺', '丰禽', '百草'], i * 3)}兽药${i % 2 ? '店' : '经营部'}`,
  fddbr: pick(people, i),
  fddbrzz: `禾川省${pick(places, i)}城关镇${i + 3}组`,
  jydz: `禾川省${pick(places, i)}农贸路${i * 2 + 1}号`,
  jyfw: i % 3 ? '兽用化学药品、中兽药（生物制品除外）' : '兽用化学药品、中兽药、兽用生物制品',
  fzrq: scatteredDay(yearsLeft(i) - 5, i, '-'),
  fzjg: `${pick(places, i)}农业农村局`,
  yxqz: scatteredDay(yearsLeft(i), i, '-'),
  // The registry answers whether a record has expired.
  isExpire: 0,
}))

export const drugApprovals: (DrugApproval & { drug: Drug })[] = times(rowsAtLeast(64), (i) => {
  const one = pick(drugs, i)
  const ended = yearsLeft(i) < 0
  return {
    pdtBeastSycppzwhId: String(34001 + i),
    pzwh: `兽药字${serial(690010000 + i * 37, 9)}`,
    // Some manufacturers are gone, so the registry of makers doesn't know them.
    qymc: i % 17 === 16 ? '青穗老牌兽药厂（已注销）' : pick(drugMakers, i * 5).qymc,
    tym: one.name,
    spm: i % 3 ? '' : `${pick(brands, i)}${pick(['灵', '宝', '康', '舒'], i)}`,
    gg: one.spec,
    pzrq: scatteredDay(yearsLeft(i) - 5, i, '-'),
    yxq: scatteredDay(yearsLeft(i), i, '-'),
    sxyy: ended ? '有效期届满未换发' : '',
    bgqk: i % 9 ? '' : '规格变更',
    isExpire: 0,
    isSyscqy: 0,
    isSybqsms: 0,
    isSygjbz: 0,
    isSyswzppqfgl: 0,
    isHyjdcjjg: 0,
    isSyjdcjjg: 0,
    drug: one,
  }
})

/** The fields that name a record's PDF. */
function documentFields(folder: string, id: string, name: string, hasDocument: boolean): DrugDocument {
  if (!hasDocument) return { fjm: '', downloadPath: '', newFileName: '', sourceFileName: '' }
  return {
    fjm: `${name}.pdf`,
    downloadPath: `veterinary/${folder}`,
    newFileName: `${id}.pdf`,
    sourceFileName: `${name}.pdf`,
  }
}

/** Every fourth drug has no standard. The others have one in several editions, which appear every five years. */
export const drugStandards: DrugStandard[] = times(rowsAtLeast(44), (i) => {
  const drugsWithStandard = drugs.filter((_, n) => n % 4 !== 3)
  const edition = YEAR - 1 - 5 * Math.floor(i / drugsWithStandard.length)
  const { name: drugName, spec } = pick(drugsWithStandard, i)
  const name = `${drugName}质量标准（${edition}年版）`
  const id = String(35001 + i)
  return {
    pdtBeastSygjbzId: id,
    bzmc: name,
    gg: spec,
    bzbm: i % 8 === 7 ? '' : `SB-${edition}-${serial(i + 1)}`,
    bz: '',
    ...documentFields('standards', id, name, i % 6 !== 5),
  }
})

/** The leaflets in the packages of drugs. A drug may have several, for packages of different sizes. */
export const drugInserts: DrugInsert[] = times(rowsAtLeast(42), (i) => {
  const drugsWithInsert = drugs.filter((_, n) => n % 6 !== 4)
  const one = pick(drugsWithInsert, i)
  const id = String(36001 + i)
  const size = i < drugsWithInsert.length ? one.spec : `${(i % 3) + 1}kg/袋`
  return {
    id,
    typeId: String(1 + (i % 2)),
    tym: one.name,
    gg: i % 9 === 8 ? '' : size,
    fjsm: i % 2 ? '标签和说明书范本' : '说明书范本',
    ...documentFields('inserts', id, `${one.name}说明书`, i % 7 !== 6),
  }
})

const foreign = [
  'Avenna Animal Health（阿文纳）',
  'Corvell Biologics（科维尔）',
  'Norrström Vet AB（诺斯特伦）',
]

export const importedDrugs: ImportedDrug[] = times(rowsAtLeast(44), (i) => {
  const one = pick(drugs, i * 3)
  return {
    pdtBeastJksyzcId: String(37001 + i),
    zsh: `（${YEAR + yearsLeft(i) - 5}）外兽药证字${serial(i + 1, 2)}号`,
    symc: one.name,
    scqymc: pick(foreign, i),
    sccmc: i % 7 === 6 ? '' : `${pick(foreign, i).split('（')[0]} Plant ${(i % 3) + 1}`,
    sccdz: `Industrivej ${i + 10}`,
    yxqx: `${scatteredDay(yearsLeft(i) - 5, i)}至${scatteredDay(yearsLeft(i), i)}`,
    gg: one.spec,
    syz: one.use,
    ggh: `第${600 + i}号`,
    ggrq: scatteredDay(yearsLeft(i) - 5, i, '-'),
    bz: '',
    isExpire: 0,
    isJksybqsms: 0,
    isJksyby: 0,
  }
})

export const newDrugClasses = ['一类', '二类', '三类', '四类', '五类']

export const newDrugs: NewDrug[] = times(rowsAtLeast(46), (i) => {
  const one = pick(drugs, i * 2 + 1)
  const institute = `禾川农业科学院${pick(['兽医研究所', '畜牧研究所'], i)}`
  const makers = times(i % 3, (n) => pick(drugMakers, i * 2 + n).qymc)
  return {
    pdtBeastGnxsyzcId: String(38001 + i),
    zsh: `（${YEAR - (i % 6)}）新兽药证字${serial(i + 1, 2)}号`,
    xsymc: one.name,
    yzdw: (i % 5 === 1 ? makers : [institute, ...makers]).join('、'),
    // A flag for each of these units, which the back end sets, too.
    isSyscqy: '',
    lb: pick(newDrugClasses, i),
    ggh: `第${700 + i}号`,
    ggrq: scatteredDay(-(i % 6), i, '-'),
    gg: one.spec,
    syz: one.use,
    bz: '',
    isGnsybqsms: 0,
    isLcsysp: 0,
  }
})

const biologicals = drugs.filter((one) => one.family === 'biological')
const batch = (i: number) => `${YEAR - (i % 3)}${serial((i % 12) + 1, 2)}${serial(i + 1, 3)}`

export const importedBatches: ImportedBatch[] = times(rowsAtLeast(44), (i) => {
  const importedBiologicals = importedDrugs.filter((one) => biologicals.some(({ name }) => name === one.symc))
  const registered = pick(importedBiologicals, i)
  return {
    pdtBeastJksybyId: String(39001 + i),
    zczsh: i % 9 === 8 ? `（${YEAR - 9}）外兽药证字99号` : registered.zsh,
    cpmc: registered.symc,
    scqy: registered.scqymc,
    ph: batch(i),
    dljg: pick(['禾川进出口贸易有限公司', '青穗国际动保代理有限公司'], i),
    gg: '1000',
    sxrq: scatteredDay(i % 4 === 3 ? -1 : 1, i, '-'),
    qfjg: i % 15 === 14 ? '不符合规定' : '符合规定',
    qfrq: scatteredDay(-1, i, '-'),
    isZsh: 0,
    isExpire: 0,
  }
})

export const domesticBatches: DomesticBatch[] = times(rowsAtLeast(48), (i) => {
  const approved = drugApprovals.filter((one) => one.drug.family === 'biological')
  const product = pick(approved, i)
  return {
    beastSyswzppqfglId: String(40001 + i),
    pzwh: product.pzwh,
    cpmc: product.tym,
    ph: batch(i),
    scqy: i === 11 ? '' : product.qymc,
    sxrq: scatteredDay(i % 4 === 3 ? -1 : 1, i, '-'),
    qfjg: '符合规定',
    qfrq: scatteredDay(-1, i, '-'),
    gg: product.gg,
    isPzwh: 0,
    isSyscqy: 0,
    isSybqsms: 0,
    isExpire: 0,
  }
})

export const clinicalTrials: ClinicalTrial[] = times(rowsAtLeast(42), (i) => {
  const one = pick(newDrugs, i * 2)
  const yearsUntilEnd = i % 5 === 4 ? -1 : 1
  return {
    pdtBeastLcsyspId: String(41001 + i),
    pjh: `${YEAR - (i % 4)}${serial(i + 1, 3)}`,
    xmmc: `${one.xsymc}${i % 2 ? 'Ⅱ期' : 'Ⅰ期'}临床试验`,
    sqdwmc: one.yzdw.split('、')[0],
    szcpph: batch(i),
    szcpsl: i % 5 === 4 ? '' : `${(i + 1) * 200}瓶`,
    nlcsydd: `禾川省${pick(places, i)}规模养殖场${i + 1}号`,
    yxqx: `${scatteredDay(yearsUntilEnd - 2, i)}至${scatteredDay(yearsUntilEnd, i)}`,
    isExpire: 0,
  }
})

export const quarters = ['第一季度', '第二季度', '第三季度', '第四季度']
export const sampledYears = times(3, (i) => String(YEAR - i))
export const sampleResults = ['合格', '不合格']

/** A drug of that family that was taken from a dealer and tested. Every fifth one fails. */
function sample(family: Family, i: number) {
  const product = pick(
    drugApprovals.filter((one) => one.drug.family === family),
    i * 2,
  )
  const fails = i % 5 === 4
  const common: DrugSample = {
    cpwh: i % 12 === 11 ? `兽药字${serial(110010000 + i, 9)}` : product.pzwh,
    cpmc: product.tym,
    bcscqy: product.qymc,
    bcydwmc: pick(drugDealers, i * 7).qymc || '青穗市兽药店',
    ph: i % 10 === 9 ? '' : batch(i),
    nd: pick(sampledYears, i),
    jd: pick(quarters, i),
    bhgxm: fails ? pick(['含量测定', '溶解性', '可见异物'], i) : '',
    jydw: '禾川省兽药饲料监察所',
    bz: '',
    isPzwh: 0,
    isSybqsms: 0,
    isSyscqy: 0,
  }
  return { common, product, result: sampleResults[fails ? 1 : 0] }
}

export const chemicalSamples: ChemicalSample[] = times(rowsAtLeast(60), (i) => {
  const { common, product, result } = sample('chemical', i)
  return {
    pdtBeastHyjdcjjgId: String(42001 + i),
    ...common,
    yylb: i % 4 ? pick(['抗菌药', '抗寄生虫药', '解热镇痛药'], i) : '',
    spm: product.spm,
    hylx: result,
  }
})

export const crudeSamples: CrudeSample[] = times(rowsAtLeast(48), (i) => {
  const { common, result } = sample('crude', i)
  return {
    pdtBeastSyjdcjjgId: String(43001 + i),
    ...common,
    jyxm: '性状、鉴别、检查、含量测定',
    jyyj: `兽药质量标准（${YEAR - 1}年版）`,
    sylx: result,
  }
})

/** Storage records are kept for so many months. */
const MONTHS = 4
const now = new Date()
const monthOf = (back: number) => {
  const first = new Date(now.getFullYear(), now.getMonth() - back, 1)
  return `${first.getFullYear()}-${serial(first.getMonth() + 1, 2)}`
}
/** Begins with last month, because records of the present one could bear days that are still to come. */
export const storageMonths = times(MONTHS, (i) => monthOf(i + 1))

export type StoredRecord = StorageRecord & { month: string }

/**
 * Records of drugs that came into the stores of makers or dealers, or left them. The ids count from `firstId`. Makers'
 * records name the day in a field of their own: `rkrq` for drugs taken in, `ckrq` for those sent out, `tkrq` for those
 * that came back.
 */
export function storageRecords(
  firstId: number,
  owners: { qymc: string }[],
  dayField?: 'rkrq' | 'ckrq' | 'tkrq',
): StoredRecord[] {
  // Only owners with a name: by it a record leads to its owner's licence.
  const named = owners.filter((one) => one.qymc)
  return times(rowsAtLeast(72), (i) => {
    const month = pick(storageMonths, i)
    const product = pick(drugApprovals, i * 3)
    const date = `${month}-${serial((i % 20) + 1, 2)}`
    const productionDay = scatteredDay(-2, i, '-')
    return {
      id: String(firstId + i),
      qymc: pick(named, Math.floor(i / 2)).qymc,
      tym: i % 30 === 29 ? '' : product.tym,
      ph: i % 11 === 10 ? '' : productionDay.replaceAll('-', ''),
      scsj: `${date} ${serial(8 + (i % 9), 2)}:30:00`,
      scrq: productionDay,
      yxq: scatteredDay(1, i, '-'),
      sl: String((i % 7) * 120),
      gg: product.gg,
      czy: pick(people, i),
      checker: pick(people, i + 1),
      shrq: date,
      zxdmdw: '袋',
      zzxbzdw: '袋',
      zxtmdwyzxbzdw: '1:1',
      tmbzbl: '1:20',
      ...(dayField && { [dayField]: date }),
      // What a maker sent out has a receiver.
      ...(dayField === 'ckrq' && { shdw: pick(drugDealers, i * 2).qymc }),
      month,
    }
  })
}

/** What the code on a drug's package tells. `lookupCount` says how often it has been looked up. */
export function tracedPackage(approval: DrugApproval & { drug: Drug }, lookupCount: number): TracedPackage {
  const i = Number(approval.pdtBeastSycppzwhId)
  return {
    cpname: approval.tym,
    qyname: approval.qymc,
    yplxname: { chemical: '化学药品', crude: '中兽药', biological: '生物制品' }[approval.drug.family],
    jxname: approval.drug.form,
    pzwh: approval.pzwh,
    ph: batch(i % 40),
    scrq: scatteredDay(-1, i, '-'),
    sxrq: scatteredDay(1, i, '-'),
    specification: approval.gg,
    mintagunit: '袋',
    minpackunit: '袋',
    tagratio: '1:20',
    tmjb: '二级',
    cxcs: String(lookupCount),
  }
}
