import type {
  PesticideBan,
  PesticideEffective,
  PesticideHolder,
  PesticideProdLicense,
  PesticideRegister,
  PesticideSaleLicense,
} from '@/api/license/pesticide'
import { creditCode, scatteredDay, pick, serial, rowsAtLeast, times, YEAR } from './tools'

/**
 * The registries of pesticides agree with each other: companies hold registrations and licences, and each registration
 * names ingredients, of which most have data sheets and some are banned. Conditions on `i` vary the records: as in real
 * registries, some fields are empty, some papers have expired, and some names are long or have unusual signs.
 *
 * Fields that are 0 in every record, such as `isExpire`, are set by the back end when it answers a record.
 */

const companies = [
  '青穗植保化工有限公司',
  '禾川绿盾农化股份有限公司',
  '麦溪生物农药有限责任公司',
  '白溪田卫士作物科学有限公司',
  '临禾丰护农药制造有限公司',
  '金垭虫草净农化（集团）有限公司东篱分公司第二制剂加工与分装车间管理中心',
  '稻香安植农业科技有限公司',
  '芦洲三维植物保护有限公司',
  '棠梨田园卫士A&B农化有限公司',
]

interface Ingredient {
  cn: string
  en: string
  category: string
  /** "1" banned, "2" restricted. */
  ban?: '1' | '2'
}

const ingredients: Ingredient[] = [
  { cn: '吡虫啉', en: 'imidacloprid', category: '杀虫剂' },
  { cn: '草甘膦', en: 'glyphosate', category: '除草剂' },
  { cn: '多菌灵', en: 'carbendazim', category: '杀菌剂' },
  { cn: '毒死蜱', en: 'chlorpyrifos', category: '杀虫剂', ban: '2' },
  { cn: '百草枯', en: 'paraquat', category: '除草剂', ban: '1' },
  { cn: '戊唑醇', en: 'tebuconazole', category: '杀菌剂' },
  { cn: '阿维菌素', en: 'abamectin', category: '杀虫剂' },
  { cn: '赤霉酸', en: 'gibberellic acid', category: '植物生长调节剂' },
  { cn: '甲拌磷', en: 'phorate', category: '杀虫剂', ban: '1' },
  { cn: '苏云金杆菌', en: '', category: '杀虫剂' },
]

const forms = ['可湿性粉剂', '水剂', '悬浮剂', '乳油', '水分散粒剂']
const crops = ['水稻', '小麦', '玉米田', '苹果树', '非耕地', '番茄（保护地）']
const targets = ['稻飞虱', '一年生杂草', '白粉病、赤霉病', '蚜虫', '地下害虫']

/** A holder of certificates of whom nothing more is known. */
const UNKNOWN_HOLDER = '海外植保 Limited'

export const pesticideRegisters: PesticideRegister[] = times(rowsAtLeast(56), (i) => {
  const first = pick(ingredients, i)
  // Some pesticides have a second ingredient.
  const second = i % 7 === 3 ? pick(ingredients, i + 5) : undefined
  const content = pick([5, 10, 20, 41, 1.8], i)
  // Registrations hold for five years, and each was renewed once. Every sixth one expired a year ago.
  const yearsLeft = i % 6 === 5 ? -1 : 1 + (i % 4)
  const holderName = i % 14 === 13 ? UNKNOWN_HOLDER : pick(companies, i)
  return {
    pdtPesticideRegisterId: String(6001 + i),
    certificateCode: `${i % 9 === 8 ? 'WP' : 'PD'}${YEAR - 5 + yearsLeft}69${serial(i + 1)}`,
    pesticideName: `${content}%${first.cn}${second ? '·' + second.cn : ''}${pick(forms, i)}`,
    pesticideCategory: first.category,
    dosage: pick(forms, i),
    totalContent: `${content}%`,
    toxicity: first.ban ? '中等毒（原药高毒）' : '低毒',
    registerDay: scatteredDay(yearsLeft - 10, i, '-'),
    validLastDay: scatteredDay(yearsLeft, i, '-'),
    status: yearsLeft < 0 ? '已过期' : '有效状态',
    isExpire: 0,
    disabled: first.ban ?? '',
    holderId: holderName === UNKNOWN_HOLDER ? '' : String(companies.indexOf(holderName) + 1),
    holderName,
    remark: '',
    constituents: [first, ...(second ? [second] : [])].map((one, n) => ({
      constituentCode: String(n + 1),
      constituentCn: one.cn,
      constituentEn: one.en,
      content: String(content),
      contentUnit: '%',
      linkEffective: 0,
    })),
    dosageinfos: times(1 + (i % 3), (n) => ({
      cropsCode: String(n + 1),
      cropsName: pick(crops, i + n),
      controlObjects: pick(targets, i + n),
      dosage: `${20 + n * 10}-${30 + n * 10}克/亩`,
      useMethod: n % 2 ? '土壤喷雾' : '喷雾',
    })),
  }
})

/** The data sheets of the ingredients. The last ingredient has none. */
export const pesticideEffectives: PesticideEffective[] = ingredients
  .slice(0, 9)
  .map(({ cn, en, category, ban }, i) => ({
    cnAbbrName: cn,
    enName: en,
    cnOtherName: i % 2 ? '' : `${cn}原药`,
    enOtherName: '',
    caNumber: `${100000 + i * 1234}-${10 + i}-${i % 9}`,
    element: pick(['C9H10ClN5O2', 'C3H8NO5P', 'C9H9N3O2'], i),
    tox: ban ? '高毒' : '低毒',
    dailyCount: '0.06 mg/kg bw',
    actCategory: category,
    chemCate: pick(['新烟碱类', '有机磷类', '苯并咪唑类'], i),
    actMode: '触杀、胃毒，部分品种具有内吸作用',
    acuteOral: '大鼠急性经口 LD50：450 mg/kg',
    acuteSkin: '大鼠急性经皮 LD50：>5000 mg/kg',
    parser: '高效液相色谱法',
    keep: '在土壤中稳定，不易淋溶',
    bio: '对鱼低毒，对水蚤中毒',
    bee: '对蜜蜂高毒，花期禁用',
    enemy: '对瓢虫等天敌有影响',
    foreignTox: '',
    chemName: '',
    stopReason: ban ? '对人畜毒性高，存在中毒风险' : '',
    stopCase: ban === '1' ? '全面禁止生产、销售和使用' : '',
    limitCase: ban === '2' ? '禁止在蔬菜上使用' : '',
    property: '原药为无色或浅色晶体',
    actTrait: '速效性好，持效期较长',
    poisoningSymptom: '头晕、恶心、呕吐',
    firstAid: '立即脱离现场，携带标签就医；无特效解毒剂，对症治疗。',
    notes: '远离水产养殖区、河塘等水体施药。',
  }))

const bannedOrRestricted = ingredients.filter((one) => one.ban)

/** The name of a banned or restricted ingredient that stands in no registration. */
function inventedName(i: number) {
  const beginning = pick(['甲基', '乙基', '水胺', '灭多', '磷化', '氧化'], i)
  const ending = pick(['硫环磷', '异柳磷', '对硫磷', '威灭磷'], Math.floor(i / 2))
  // There are 24 such names. The first stands in row 3, so from row 27 on they would repeat.
  return beginning + ending + (i >= 27 ? '混剂' : '')
}

/** The bans of the ingredients above come first, and then those of invented ones. */
export const pesticideBans: PesticideBan[] = times(44, (i) => {
  const ingredient = bannedOrRestricted.at(i)
  const typeOfIngredient = ingredient?.ban === '1' ? '1' : '0'
  return {
    pdtPesticideDisableId: String(901 + i),
    chineseName: ingredient?.cn ?? inventedName(i),
    englishName: ingredient?.en ?? (i % 3 ? `methyl-${i}` : ''),
    // "1" banned, anything else restricted.
    type: ingredient ? typeOfIngredient : pick(['1', '0', '1', ''], i),
    reason: pick(['高毒，对人畜不安全', '残留期长，污染环境', '对水生生物高毒'], i),
    time: scatteredDay(-3 - (i % 8), i, '-'),
    plantName: pick(['所有作物', '蔬菜、果树、茶叶、中草药材', '水稻'], i),
    accordanceWith: `农业主管部门公告第${1500 + i * 7}号`,
    description: '自公告规定之日起，不得在上述作物上使用。',
    remark: '',
  }
})

export const pesticideProdLicenses: PesticideProdLicense[] = times(rowsAtLeast(42), (i) => {
  const yearsLeft = i % 7 === 6 ? -1 : 1 + (i % 4)
  const enterpriseName =
    i < companies.length
      ? companies[i]
      : `${pick(['青穗', '白溪', '临禾', '金垭'], i)}${pick(['沃田', '护苗', '安稼', '绿源'], Math.floor(i / 4))}农化${i}号有限公司`
  return {
    pdtPesticideProId: String(8001 + i),
    licenceCode: `农药生许（禾）${serial(i + 1)}`,
    isExpire: 0,
    disabled: pick(['', '', '', '1', '', '2'], i),
    enterpriseName,
    creditCode: creditCode(300 + i),
    expiryDateString: scatteredDay(yearsLeft, i, '-'),
    licenceStatus: yearsLeft < 0 ? '已过期' : '有效',
    firstApprovalDateString: scatteredDay(yearsLeft - 10, i, '-'),
    approvalDateString: scatteredDay(yearsLeft - 5, i, '-'),
    issuer: '禾川省农业农村厅',
    legalPerson: pick(['高田亩', '罗新谷', '范桑梓'], i),
    abode: `禾川省青穗市西畴区化工园区${i + 1}号`,
    contactPerson: pick(['石耕野', '余播种'], i),
    contactTel: `0690-88${serial(i * 37 + 1000)}`,
    linkRegister: 0,
    pdtPesticideProAddressDTOList: times(i % 4, (n) => ({
      productAddress: `禾川省青穗市西畴区化工园区${i + 1}号${n + 1}车间`,
      pesticideCategoryType: pick(['可湿性粉剂、水分散粒剂', '悬浮剂、水剂', '乳油'], n),
    })),
  }
})

const places = ['城关镇', '新畦镇', '柳塘乡', '高粱坪乡']

export const pesticideSaleLicenses: PesticideSaleLicense[] = times(rowsAtLeast(45), (i) => {
  const yearsLeft = i % 8 === 7 ? -1 : 1 + (i % 4)
  const enterpriseName =
    i < 4
      ? companies[i]
      : `东篱区${pick(places, i)}${pick(['丰收', '利民', '满仓', '田友', '助农'], i)}农资经营部`
  return {
    pdtPesticideBusiId: String(8501 + i),
    licenceCode: `农药经许（禾）${69010000000 + i}`,
    isExpire: 0,
    enterpriseName,
    creditCode: i < 4 ? creditCode(300 + i) : creditCode(400 + i),
    businessScope: i % 2 ? '农药（限制使用农药除外）' : '农药',
    expiryDateStartString: scatteredDay(yearsLeft - 5, i, '-'),
    expiryDateString: scatteredDay(yearsLeft, i, '-'),
    licenseStatusCode: yearsLeft < 0 ? '已过期' : '有效',
    issuer: '东篱区农业农村局',
    approvalDateString: scatteredDay(yearsLeft - 5, i, '-'),
    legalPerson: pick(['郝秋收', '白禾', '丁满园'], i),
    establishedTimeString: scatteredDay(-8, i, '-'),
    abode: `东篱区${pick(places, i)}老街${i + 1}号`,
    businessPlace: `东篱区${pick(places, i)}老街${i + 1}号`,
    storePlace: i % 3 ? `东篱区${pick(places, i)}粮站路${i + 1}号` : '',
    contactPerson: pick(['郝秋收', '白禾', '丁满园'], i),
    contactTel: '',
    contactPhone: `139000${serial(i + 1, 5)}`,
  }
})

export const pesticideHolders: PesticideHolder[] = companies.map((enterpriseName, i) => {
  const production = pesticideProdLicenses.find((one) => one.enterpriseName === enterpriseName)
  const sale = pesticideSaleLicenses.find((one) => one.enterpriseName === enterpriseName)
  return {
    enterpriseName,
    creditCode: creditCode(300 + i),
    address: i % 5 === 4 ? '' : `禾川省青穗市西畴区化工园区${i + 1}号`,
    productionLicenseCode: production?.licenceCode ?? '',
    pdtPesticideProId: production?.pdtPesticideProId ?? '',
    businessLicenseCode: sale?.licenceCode ?? '',
    pdtPesticideBusiId: sale?.pdtPesticideBusiId ?? '',
  }
})
