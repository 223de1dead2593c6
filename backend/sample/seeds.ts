import type {
  ApprovedVariety,
  BranchFiling,
  DeputyEntry,
  MainCertificate,
  RegisteredVariety,
  SaleFiling,
  SeedIntroduction,
  SeedLicense,
  SeedRight,
  SeedStop,
  SeedVariety,
} from '@/api/license/seed'
import { creditCode, scatteredDay, pick, serial, rowsAtLeast, times, YEAR } from './tools'

/**
 * The registries of seeds agree with each other: companies breed varieties, hold licences for them, and file their
 * sales of them. Conditions on `i` vary the records: as in real registries, some fields are empty, some papers have
 * expired, and some names are long or have unusual signs.
 *
 * Fields that are 0 in every record, such as `isExpire`, are set by the back end when it answers a record.
 */

interface SeedCompany {
  name: string
  creditCode: string
  address: string
  legalPerson: string
}

const companyNames = [
  '禾川金穗种业有限公司',
  '青穗丰年种业股份有限公司',
  '麦溪良种繁育有限公司',
  '稻香源种子有限责任公司',
  '南陌田园种业科技有限公司',
  '白溪沃野种业集团有限公司',
  '桑柘春苗种子经营部',
  '芦洲玉满仓种业有限公司',
  '云畦蔬菜种苗研究所（有限合伙）',
  '杏川惠农种业有限公司',
  '棠梨天合种业有限公司',
  '粟阳禾稼兴种业（集团）股份有限公司青穗现代种业科技创新与良种繁育推广分公司',
]
const people = ['高田亩', '罗新谷', '范桑梓', '石耕野', '余播种', '郝秋收', '白禾', '丁满园']

const seedCompanies: SeedCompany[] = companyNames.map((name, i) => ({
  name,
  creditCode: creditCode(i + 1),
  address:
    i === 5
      ? '禾川省白溪市临泉区城关镇现代农业产业园春播大道一百零八号附二十六号三层（原白溪市良种繁育场旧址）'
      : `禾川省青穗市东篱区田园路${i * 8 + 6}号`,
  legalPerson: pick(people, i),
}))

const approvedCrops = ['玉米', '稻', '小麦', '大豆', '棉花']
const registeredCrops = ['油菜', '马铃薯', '番茄', '辣椒', '西瓜', '花生']
const cropSigns: Record<string, string> = { 玉米: '玉', 稻: '稻', 小麦: '麦', 大豆: '豆', 棉花: '棉' }
const stems = ['禾丰', '青穗', '金谷', '沃野', '春晖', '瑞田', '天合', '惠农']

/** The types of varieties: approved, registered, and those of which the register only holds a text. */
export const APPROVED = 1
export const REGISTERED = 2
export const TEXT_ONLY = 3

export interface Variety {
  id: string
  typeId: typeof APPROVED | typeof REGISTERED | typeof TEXT_ONLY
  name: string
  number: string
  crop: string
  year: number
  company: SeedCompany
}

function typeOf(i: number): Variety['typeId'] {
  if (i % 13 === 12) return TEXT_ONLY
  return i % 2 ? REGISTERED : APPROVED
}

export const varieties: Variety[] = times(rowsAtLeast(130), (i) => {
  const typeId = typeOf(i)
  const crops = typeId === REGISTERED ? registeredCrops : approvedCrops
  const crop = pick(crops, Math.floor(i / 2))
  const year = YEAR - 2 - (i % 9)
  return {
    id: String(5001 + i),
    typeId,
    // One name has signs that need care in an address.
    name: i === 4 ? '春晖5%优A&B(早)#1' : `${pick(stems, i)}${cropSigns[crop] ?? crop[0]}${100 + i * 3}`,
    number:
      typeId === REGISTERED
        ? `GPD${crop}(${year})69${serial(i)}`
        : `禾审${cropSigns[crop]}${year}${serial(i)}`,
    crop,
    year,
    company: pick(seedCompanies, i),
  }
})

const approvedVarieties = varieties.filter((one) => one.typeId === APPROVED)
/** Varieties that have an approval or a registration. */
const listedVarieties = varieties.filter((one) => one.typeId !== TEXT_ONLY)

/** The links to other registries. They are 0 here: the back end sets them when it answers a record. */
const noVarietyLinks = {
  linkStops: 0,
  linkLicenses: 0,
  linkRecords: 0,
  linkSafes: 0,
  linkOperaconagen: 0,
  linkOperanotpack: 0,
}
const noLinks = { linkChecks: 0, linkRegisters: 0 }
const source = 'https://seeds.example/notice?id='

export const varietyRows: SeedVariety[] = varieties.map(({ id, typeId, name, number, crop, company }) => ({
  id,
  typeId,
  varietyName: name,
  number,
  cropName: crop,
  applyName: company.name,
  ...(typeId === TEXT_ONLY && {
    commerce: `\n${name}，${crop}品种。申请者：${company.name}。\n该记录仅有文字资料，详见公告原文。`,
  }),
  ...noVarietyLinks,
}))

const character = (crop: string) => `${crop}类型，生育期与对照相当，株型紧凑，抗倒性较好，抗病性中等。`

export function approvedVariety(one: Variety): Omit<ApprovedVariety, 'pdtSeedBootRecordsList'> {
  const transgenic = Number(one.id) % 20 === 9
  return {
    pdtSeedChecksId: one.id,
    judgementNo: one.number,
    varietyName: one.name,
    cropId: one.crop,
    judgementYear: String(one.year),
    judgementRegionId: '禾川省农作物品种审定委员会',
    applyCompany: one.company.name,
    breedingCompany: one.company.name,
    varietySource: `${pick(stems, one.year)}A × ${pick(stems, one.year + 3)}R`,
    transgenicTargetTraits: transgenic ? '抗虫、耐除草剂' : '',
    transformantName: transgenic ? 'HC-112' : '',
    transformantOwner: transgenic ? one.company.name : '',
    transgenicSafetyCertificateNo: transgenic ? `农基安证字（${one.year}）第${one.id}号` : '',
    varietyCharacter: character(one.crop),
    outputExpression: `区域试验平均亩产${480 + (Number(one.id) % 90)}公斤，比对照增产${(Number(one.id) % 70) / 10 + 2}%。`,
    plantRequirment: '适时播种，合理密植，施足底肥，注意防治病虫害。',
    area: '禾川省海拔800米以下地区春播种植',
    judgementSuggestion: '该品种符合审定标准，通过审定。',
    ...noVarietyLinks,
    // The app offers a longer text about two of three varieties.
    linkCommerce: Number(one.id) % 3 ? 1 : 0,
  }
}

export function registeredVariety(one: Variety): Omit<RegisteredVariety, 'pdtSeedBootRecordsList'> {
  return {
    pdtSeedRegistersId: one.id,
    registrationNo: one.number,
    varietyName: one.name,
    cropName: one.crop,
    registrationYear: String(one.year),
    applyName: one.company.name,
    breederName: one.company.name,
    varietySource: `${pick(stems, one.year)}选系`,
    varietyFeature: character(one.crop),
    cultureTechnique: '选择排灌方便的地块，起垄覆膜栽培。',
    suitableAreaAndSeason: '适宜在禾川省春季露地及保护地种植',
    attentions: Number(one.id) % 4 ? '' : '不宜连作，注意轮作倒茬。',
    ...noVarietyLinks,
    // The app offers a longer text about two of three varieties.
    linkCommerce: Number(one.id) % 3 ? 1 : 0,
  }
}

/** A licence with the numbers of its varieties, by which it can be searched. */
type LicenseRow = SeedLicense & { varietyNumbers: string }
const FIRST_LICENSE_ID = 7001
const cities = ['青', '白', '临', '金']

export const seedLicenses: LicenseRow[] = times(rowsAtLeast(46), (i) => {
  const company = pick(seedCompanies, i)
  // Licences hold for five years. Every fifth one expired a year ago.
  const yearsLeft = i % 5 === 4 ? -1 : 1 + (i % 4)
  const outLicense = `${pick(['B', 'C', 'D'], i)}（禾${pick(cities, i)}）农种许字（${YEAR + yearsLeft - 5}）第${serial(i + 1)}号`
  return {
    pdtSeedLicensesId: String(FIRST_LICENSE_ID + i),
    outLicense,
    license: outLicense,
    entName: company.name,
    runRange: `${pick(approvedCrops, i)}、${pick(registeredCrops, i)}种子`,
    issuingAuthority: i % 3 ? '青穗市农业农村局' : '禾川省农业农村厅',
    initialSendAt: scatteredDay(yearsLeft - 10, i),
    sendAt: scatteredDay(yearsLeft - 5, i),
    expiredAt: scatteredDay(yearsLeft, i),
    status: yearsLeft < 0 ? '已过期' : '有效',
    isExpire: 0,
    remark: i % 6 ? '' : '变更法定代表人后换发',
    creditCode: company.creditCode,
    linkSafes: 0,
    linkOperabranch: 0,
    linkOperaconagen: 0,
    linkOperanotpack: 0,
    varietyNumbers: deputyVarieties(i)
      .map((one) => one.number)
      .join('\n'),
  }
})

/** The varieties that the licence at `i` covers. Some licences cover none. */
function deputyVarieties(i: number) {
  const company = pick(seedCompanies, i)
  return i % 11 === 10 ? [] : listedVarieties.filter((one) => one.company === company).slice(0, 2 + (i % 10))
}

/** The main certificate (正证) of a licence. */
export function mainCertificate(license: LicenseRow): MainCertificate {
  const company = seedCompanies.find((one) => one.creditCode === license.creditCode)!
  const [, kind, place, year, number] = /^(.)（(.+)）农种许字（(\d+)）第(\d+)号$/.exec(license.outLicense)!
  return {
    outLicense: license.outLicense,
    outLicenseSplit: [kind, place, year, number].join(' '),
    entName: company.name,
    address: company.address,
    legalPerson: company.legalPerson,
    runRange: license.runRange,
    runMode: '生产、加工、包装、批发、零售',
    effectArea: '禾川省',
    expiredAt: license.expiredAt,
    creditCode: license.creditCode,
    sendAt: license.sendAt,
    issuingAuthority: license.issuingAuthority,
    notifyNum: `禾种告〔${year}〕${Number(number)}号`,
    // Some main certificates bear no code. For the others the back end puts the address of its picture here.
    qrLike: Number(license.pdtSeedLicensesId) % 7 ? 'qr' : '',
  }
}

/** The deputy certificate (副证) of a licence, which lists its varieties. */
export function deputyEntries(license: LicenseRow): DeputyEntry[] {
  const i = Number(license.pdtSeedLicensesId) - FIRST_LICENSE_ID
  return deputyVarieties(i).map((one, n) => ({
    sortNo: n + 1,
    plantCate: one.crop,
    seedType: one.typeId === APPROVED ? '杂交种子' : '常规种子',
    name: one.name,
    numbe: one.number,
    transgeneCertNo: i % 3 ? `农基安证字（${one.year}）第${one.id}号` : '',
    seedExpiredAt: i % 3 === 1 ? scatteredDay(2, n) : '',
    productionAddress: `禾川省${pick(['麦溪县', '稻香县', '桑柘县'], n)}良种繁育基地${n + 1}号制种区`,
    remark: pick(['A', 'B', 'C', 'D'], n),
    ...noLinks,
    pdtSeedLicensesId: license.pdtSeedLicensesId,
    entName: license.entName,
    outLicense: license.outLicense,
    sendAt: license.sendAt,
    expiredAt: license.expiredAt,
    operator: '章溪谷',
    printAt: license.sendAt,
    qrLike: 'qr',
    // The certificate's table: 0 for conventional seeds, 1 and 2 for genetically modified ones.
    isTransgene: i % 3,
    licenseName: '农作物种子生产经营许可证（副证）',
  }))
}

export const seedStops: SeedStop[] = listedVarieties
  .filter((_, i) => i % 3 === 0)
  .map((one, i) => ({
    pdtSeedStopsId: String(3001 + i),
    varietyName: one.name,
    number: one.number,
    cropName: one.crop,
    applyName: one.company.name,
    stopArea: i % 2 ? '禾川省' : '',
    stopsAt: scatteredDay(-1, i),
    notifiedNum: i % 4 ? `禾农告〔${YEAR - 1}〕${i + 1}号` : '',
    notifiedAt: scatteredDay(-1, i),
    remark: i % 5 ? '' : '种植面积连续三年不足',
    dataSources: i % 3 ? `${source}stop-${i}&from=禾川` : '',
    ...noLinks,
  }))

export const branchFilings: BranchFiling[] = times(rowsAtLeast(44), (i) => {
  const company = pick(seedCompanies.slice(0, 10), i)
  return {
    pdtSeedOperabranchId: String(1101 + i),
    filingNumber: `FZ${YEAR - (i % 3)}69${serial(i + 1)}`,
    branchesName: `${company.name.slice(0, 4)}${pick(['东篱', '麦溪', '稻香', '芦洲', '棠梨'], i)}分公司`,
    branchesCode: creditCode(200 + i),
    // Some branches belong to a company without a licence here.
    degBranchesName: i % 22 === 21 ? '外省绿原种业有限公司' : company.name,
    // The record has two fields for this code.
    degBranchesnameCode: i % 22 === 21 ? creditCode(900) : company.creditCode,
    degBranchesNameCode: i % 22 === 21 ? creditCode(900) : company.creditCode,
    auditingDate: scatteredDay(-(i % 3), i),
    linkDegBranches: 0,
  }
})

/**
 * The fields that both kinds of sale filings have: those of shops that sell on commission (委托代销), and of shops that
 * sell packed seeds as they come (经营不分装).
 */
function saleFiling(i: number, prefix: string, variety: Variety): SaleFiling {
  const license = seedLicenses.find((one) => one.entName === variety.company.name)
  return {
    filingNumber: `${prefix}${YEAR - (i % 3)}69${serial(i + 1)}`,
    cropName: variety.crop,
    varietyName: variety.name,
    seedQuantity: String(200 + i * 35),
    branchesName: `${pick(['城关', '新畦', '柳塘', '高粱坪'], i)}${pick(['农资经营部', '种子门市部', '惠农服务站'], i)}`,
    degbranchesName: variety.company.name,
    degbusinessLicensenumbers: license?.outLicense ?? '',
    auditingDate: scatteredDay(-(i % 3), i),
    ...noLinks,
    linkDegBranches: 0,
  }
}

export const consignedFilings: SaleFiling[] = times(rowsAtLeast(48), (i) => ({
  pdtSeedOperaconagenId: String(1201 + i),
  ...saleFiling(i, 'WT', pick(listedVarieties, i * 2)),
}))
export const packedSeedFilings: SaleFiling[] = times(rowsAtLeast(48), (i) => ({
  pdtSeedOperanotpackId: String(1301 + i),
  ...saleFiling(i, 'BF', pick(listedVarieties, i * 2 + 1)),
  beginyear: String(YEAR - 1),
  ...(i % 4 && { endyear: String(YEAR + 1) }),
}))

export const seedIntroductions: SeedIntroduction[] = times(rowsAtLeast(47), (i) => {
  const variety = pick(approvedVarieties, i * 2)
  return {
    pdtSeedBootRecordsId: String(2001 + i),
    number: variety.number,
    cropName: variety.crop,
    varietyName: variety.name,
    breederName: i % 6 ? variety.company.name : '',
    suitableArea: '禾川省平坝及丘陵地区',
    recordNum: `禾引种〔${YEAR - (i % 4)}〕第${serial(i + 1, 3)}号`,
    recordName: i % 9 ? pick(seedCompanies, i + 3).name : '',
    recordArea: pick(['青穗市', '白溪市', '临禾市'], i),
    remark: '',
    dataSources: i % 4 ? `${source}intro-${i}` : '',
    ...noLinks,
  }
})

/** The later affairs that are announced about the rights to a variety. Some announcements don't name theirs. */
const laterAffairs = [
  '品种权的终止',
  '代理人变更',
  '品种权转让',
  '品种名称变更',
  '申请的驳回',
  '视为放弃取得品种权',
  '品种权人地址变更',
  '',
]

export const seedRights: SeedRight[] = times(rowsAtLeast(52), (i) => {
  const variety = pick(listedVarieties, i * 2 + 1)
  const typeCode = pick(['1', '2', '4', '4'], i)
  const granted = typeCode === '2' || i % 8 === 2
  const pubType = typeCode === '4' ? pick(laterAffairs, Math.floor(i / 4)) : ''
  const changed = pubType.includes('变更') || pubType.includes('转让')
  const other = pick(seedCompanies, i + 5)
  return {
    pdtSeedSafesId: String(4001 + i),
    appNo: `${YEAR - 5 - (i % 4)}${serial(i + 1, 4)}.${i % 10}`,
    appDate: scatteredDay(-5, i),
    // Some protected names are in no registry of varieties.
    breedName: i % 13 === 12 ? `试验系${i}` : variety.name,
    cropName: variety.crop,
    applicant: variety.company.name,
    type: { '1': '申请公告', '2': '授权公告', '4': '事务公告' }[typeCode]!,
    typeCode,
    pubType,
    state: granted ? '授权' : '实质审查',
    pubDate: scatteredDay(-4, i),
    grantNo: granted ? `CNA${YEAR - 3}${serial(i + 1)}` : '',
    grantDate: granted ? scatteredDay(-3, i) : '',
    pubNo: granted ? `CNA${serial(i + 1, 6)}G` : '',
    owner: granted || typeCode === '4' ? variety.company.name : '',
    ownerAddress: granted ? variety.company.address : '',
    reason: typeCode === '4' && !changed ? '逾期未缴纳年费' : '',
    termiDate: pubType === '品种权的终止' ? scatteredDay(-1, i) : '',
    beforeChange: changed ? variety.company.name : '',
    afterChange: changed ? other.name : '',
    ...noLinks,
  }
})
