/*
 * Builds the sample rows of the feed, livestock and farm product registries as arrays that are
 * filled once, when the module is loaded. Each row is worked out from its index `i`: short lists
 * supply names and kinds, and remainders of `i` choose which rows are expired, cancelled or partly
 * empty. `feedLicenses` comes first, because two filtered lists are drawn from it and
 * `feedProduct` copies licence numbers and makers from those into the approvals and filings. The
 * other registries don't depend on the licences, but share the lists of cities, farms and
 * products. Most periods start from `yearsLeft`, which is counted from `YEAR` and is negative for
 * expired papers.
 */
import type { GeographicalIndication, GreenFood, PollutionFreeProduct } from '@/api/license/farmProduct'
import type { FeedApproval, FeedFiling, FeedLicense, FeedProduct, FeedRegister } from '@/api/license/feed'
import type { AnimalLicense, BreedingBull } from '@/api/license/livestock'
import { creditCode, scatteredDay, pick, serial, rowsAtLeast, times, YEAR } from './tools'

/**
 * The registries of feed, livestock and farm products agree with each other: feed makers have licences for their
 * products, and farms have certificates. Conditions on `i` vary the records: as in real registries, some fields are
 * empty, some papers have expired, and some names are long or have unusual signs.
 *
 * Fields that are 0 in every record, such as `isExpire`, are set by the back end when it answers a record.
 */

const people = ['高田亩', '罗新谷', '范桑梓', '石耕野', '余播种', '郝秋收', '白禾', '丁满园']
/**
 * Each name is two characters and a final 市 or 县. `geographyMarks` cuts off the first two as the
 * place, so a longer name would be cut short there.
 */
const cities = ['青穗市', '白溪市', '临禾市', '麦溪县', '芦洲县']

/**
 * Approvals and filings copy these names from the licences, so a change here shows in all three
 * registries.
 */
const makers = [
  '青穗牧丰饲料有限公司',
  '禾川禾牧饲料股份有限公司',
  '白溪惠牧预混料有限公司',
  '麦溪水产饲料厂',
  '临禾牧康生物科技有限公司',
  '桑柘草原饲料（集团）有限公司',
  '芦洲鱼米饲料100%A&B(合作)#2厂',
  '棠梨畜旺饲料添加剂有限公司',
  '杏川反刍动物营养有限公司',
  '粟阳天牧农牧（集团）股份有限公司青穗现代畜禽饲料研发与无抗养殖技术推广分公司',
]

/**
 * `sign` goes into the licence number. `products` is joined with 、 in the licence and split at the
 * same sign by `productName`, so no product name here may contain 、.
 */
const feedKinds = [
  {
    sign: '饲证',
    type: '配合饲料、浓缩饲料、精料补充料',
    products: ['仔猪配合饲料', '肉鸡配合饲料', '蛋鸡浓缩饲料', '草鱼配合饲料', '奶牛精料补充料'],
  },
  {
    sign: '饲预',
    type: '添加剂预混合饲料',
    products: ['仔猪复合预混合饲料', '蛋鸡维生素预混合饲料', '肉牛微量元素预混合饲料'],
  },
  {
    sign: '饲添',
    type: '饲料添加剂',
    products: ['植酸酶', '枯草芽孢杆菌', '甜菜碱盐酸盐', '混合型饲料添加剂 酸度调节剂'],
  },
]

/**
 * Cancellation is tested first and hides an expiry. A licence with 0 years left would still count
 * as valid.
 */
function licenceState(isCancelled: boolean, yearsLeft: number) {
  if (isCancelled) return '已注销'
  return yearsLeft < 0 ? '已过期' : '有效'
}

/**
 * Row 17 has no expiry date but is still shown as valid, because the state comes from `yearsLeft`
 * and not from the date.
 */
export const feedLicenses: FeedLicense[] = times(rowsAtLeast(46), (i) => {
  const kind = pick(feedKinds, i)
  // Licences hold for five years. Every fifth one expired a year ago.
  const yearsLeft = i % 5 === 4 ? -1 : 1 + (i % 4)
  // The year in the licence number is the year of issue, with the same offset as `sendAt`. Row 3
  // has 4 years left and was issued in YEAR - 1; row 4 has -1 and was issued in YEAR - 6.
  const year = YEAR + yearsLeft - 5
  // Rows 12, 27, 42 and so on. They all leave 2 when divided by 5, so no cancelled licence is also
  // an expired one.
  const cancelled = i % 15 === 12
  // Kept in a variable because most rows produce where they are registered; only every fourth one,
  // from row 0, has a separate plant.
  const address = `禾川省${pick(cities, i)}牧业路${i * 4 + 8}号`
  return {
    pdtFeedLicensesId: String(21001 + i),
    licenceNum: `${pick(['川', '川', '鲁', '豫'], i)}${kind.sign}（${year}）${serial(i + 1, 5)}`,
    licTypeName: i % 14 === 13 ? '' : kind.type,
    qyName: pick(makers, i),
    frName: i % 9 === 8 ? '' : pick(people, i),
    qyRegAddr: address,
    qyProdAddr: i % 4 ? address : `禾川省${pick(cities, i)}现代农业产业园饲料加工区${i + 1}号厂房`,
    licStateName: licenceState(cancelled, yearsLeft),
    pubProdName: kind.products.join('、'),
    sendAt: scatteredDay(yearsLeft - 5, i, '-'),
    expiredAt: i === 17 ? '' : scatteredDay(yearsLeft, i, '-'),
    notifyNum: i % 3 ? '' : `禾农饲告〔${year}〕${i + 1}号`,
    notifyAt: i % 3 ? '' : scatteredDay(yearsLeft - 5, i, '-'),
    changeContent: i % 6 ? '' : '法定代表人变更',
    cancelCause: cancelled ? '企业申请注销' : '',
    remark: '',
    isExpire: 0,
    linkApproval: 0,
    linkFiling: 0,
  }
})

/** Some licences have approved products, some have filed ones, some both and some neither. */
const licencesWithApprovals = feedLicenses.filter((_, i) => i % 3)
/**
 * Together the two filters give every combination: licence 0 has only filings, 1 only approvals, 2
 * both, and 9 neither.
 */
const licencesWithFilings = feedLicenses.filter((_, i) => i % 4 !== 1)

/** One name has signs that need care in an address, another one is very long. */
function productName(license: FeedLicense, i: number) {
  // `i` is the row of the product, not of the licence. Approvals and filings both pass their own
  // row, so each registry has the odd name in row 3 and the long one in row 6.
  if (i === 3) return '幼畜 5%预混合饲料A&B(无抗)#1'
  const name = pick(license.pubProdName.split('、'), i)
  return i === 6
    ? `${name}（适用于体重15千克至30千克的断奶仔猪，高温高湿季节加强型，含复合酶制剂与益生菌）`
    : name
}

/** What approved and filed products have in common. */
function feedProduct(license: FeedLicense, i: number): FeedProduct {
  // Row 19 gets the unknown licence number but keeps the maker's name, while row 13 keeps the
  // number and loses the name.
  return {
    // One in twenty belongs to a licence that this registry doesn't hold.
    licenceNum: i % 20 === 19 ? `琼饲证（${YEAR - 9}）${serial(i, 5)}` : license.licenceNum,
    qyName: i === 13 ? '' : license.qyName,
    pubProdName: productName(license, i),
    downloadPath: '',
    linkLicenses: 0,
  }
}

/**
 * The approval number and the approval date go back by the same `i % 5` years, so they agree.
 */
export const feedApprovals: FeedApproval[] = times(rowsAtLeast(54), (i) => {
  // `i` counts within the filtered list, so row `i` here doesn't belong to row `i` of
  // `feedLicenses`.
  const license = pick(licencesWithApprovals, i)
  // 2 marks a product that comes with its standard and without a document.
  const dataSource = i % 5 === 4 ? 2 : 1
  // The common fields are spread first, so that the `downloadPath` below replaces their empty one.
  return {
    ...feedProduct(license, i),
    pdtFeedApprovalNumberId: String(22001 + i),
    approvalNumber: i % 11 === 10 ? '' : `川饲预字（${YEAR - (i % 5)}）${serial(i + 1, 6)}`,
    dataSource,
    executeStandard: dataSource === 2 ? `Q/QSMF ${serial(i, 3)}-${YEAR - 3}` : '',
    approvalDate: scatteredDay(-(i % 5), i, '-'),
    downloadPath: dataSource === 2 ? '' : 'sample/feed/approvals',
  }
})

/**
 * The label's file name carries the number of the row's own id. Rows without a date, such as 11
 * and 23, are also among those without a label, since 11 leaves 3 when divided by 4.
 */
export const feedFilings: FeedFiling[] = times(rowsAtLeast(52), (i) => ({
  ...feedProduct(pick(licencesWithFilings, i), i),
  pdtFeedProFilingId: String(23001 + i),
  labelLegend: i % 4 === 3 ? '' : `label-${23001 + i}.pdf`,
  filingDate: i % 12 === 11 ? '' : scatteredDay(-(i % 4), i, '-'),
  downloadPath: 'sample/feed/labels',
}))

/**
 * The first name ends in a line break. `entName` keeps it, whereas `changeName` is trimmed.
 */
const foreignMakers = [
  '北原饲料原料公司 Northfield Feed Ingredients Ltd.\r\n',
  '丹屿海洋蛋白公司 Danholm Marine Protein A/S',
  '蓝湾动物营养公司 Blue Bay Nutrition & Health B.V.',
  '南陆鱼粉联合公司 Pesquera Tierra Austral S.A.',
  '枫谷酵母制品公司 Maple Vale Yeast Inc.',
  '高地植物蛋白与动物营养研究生产联合体（第二工厂）Highland Plant Protein and Animal Nutrition Group, Plant No. 2',
  '河口氨基酸公司 Estuary Amino Co., Ltd.',
]
/**
 * The keys are those of a `FeedRegister`, because a whole entry is spread into the record. One
 * name has a line break in its middle, which is removed only for the shorter trade name.
 */
const importedFeeds = [
  { comName: '鱼粉', proType: '单一饲料', useRange: '养殖动物' },
  { comName: '酿酒酵母\r\n培养物', proType: '单一饲料', useRange: '反刍动物、猪' },
  { comName: 'L-赖氨酸硫酸盐', proType: '饲料添加剂', useRange: '猪、家禽' },
  { comName: '宠物配合饲料 5%冻干A&B(成犬)#1', proType: '配合饲料', useRange: '犬' },
  { comName: '乳清粉', proType: '单一饲料', useRange: '仔猪、犊牛' },
  { comName: '混合型饲料添加剂 香味物质', proType: '饲料添加剂', useRange: '' },
]

export const feedRegisters: FeedRegister[] = times(rowsAtLeast(50), (i) => {
  const product = pick(importedFeeds, i)
  const yearsLeft = i % 5 === 3 ? -1 : 1 + (i % 4)
  const year = YEAR + yearsLeft - 5
  // The three fields about a change are filled together or not at all. The new name is the present
  // maker's, so it matches `entName` apart from blanks at the ends.
  const changed = i % 8 === 5
  // `comName` has to follow the spread product, or the single blank in row 23 would be
  // overwritten. The trade name is made from `product.comName` and so stays filled in that row.
  return {
    pdtFeedRegistersId: String(20001 + i),
    regNumber: `（${year}）外饲准字${serial(i + 1, 3)}号`,
    isRenew: i % 3 === 1 ? 1 : 0,
    ...product,
    comName: i === 23 ? ' ' : product.comName,
    name:
      i % 7 === 6
        ? ''
        : `${pick(['蓝湾', '北原', '高地'], i)}${product.comName.replace(/\s/g, '').slice(0, 6)}`,
    entName: pick(foreignMakers, i),
    changeContent: changed ? '生产厂家名称变更' : '',
    srcName: changed ? '远岸饲料公司 Farshore Feeds Ltd.' : '',
    changeName: changed ? pick(foreignMakers, i).trim() : '',
    notifyNum: `农牧公告第${600 + i}号`,
    notifyAt: scatteredDay(yearsLeft - 5, i),
    expiredAt: scatteredDay(yearsLeft, i),
    remark: '',
    isExpire: 0,
  }
})

const breeders = [
  '青穗原种猪场',
  '白溪种禽有限责任公司',
  '临禾奶牛良种繁育中心',
  '麦溪羊业（集团）有限公司',
  '芦洲水禽育种A&B合作社',
  '桑柘种猪繁育有限公司',
  '禾川省畜禽遗传资源保护与良种繁育推广中心白溪核心育种场（原白溪市国营第二种畜场）',
]

export const animalLicenses: AnimalLicense[] = times(rowsAtLeast(46), (i) => {
  // These licences run for three years: row 5, with -1, runs from YEAR - 4 to YEAR - 1.
  // `expiredAt` holds that whole period, not just its last day.
  const yearsLeft = i % 6 === 5 ? -1 : 1 + (i % 2)
  const breed = pick(['猪', '鸡', '奶牛', '肉羊', '鸭'], i)
  // Every tenth row leaves the field `generation` empty, but `rangee` still names the value chosen
  // here.
  const generation = pick(['原种', '祖代', '父母代', '祖代、父母代'], i)
  return {
    pdtAnimalLicensesId: String(24001 + i),
    licNumber: `（${YEAR + yearsLeft - 3}）编号：${pick(['川', '鲁', '豫'], i)}${pick(['A', 'B', 'C'], i)}${serial(i + 1, 6)}`,
    entName: i % 16 === 15 ? '' : pick(breeders, i),
    rangee: `${generation}${breed}的生产、经营`,
    breed,
    generation: i % 10 === 9 ? '' : generation,
    sendOffice: i % 2 ? `${pick(cities, i)}农业农村局` : '禾川省农业农村厅',
    expiredAt: `${scatteredDay(yearsLeft - 3, i)}至${scatteredDay(yearsLeft, i)}`,
    remark: i % 7 ? '' : '有效期届满前换发',
    isExpire: 0,
  }
})

/**
 * The year in the number lies between YEAR - 7 and YEAR - 2 and recurs every six rows; the serial
 * keeps the numbers apart. Some remarks are a single blank instead of an empty text.
 */
export const breedingBulls: BreedingBull[] = times(rowsAtLeast(48), (i) => ({
  pdtAnimalBullsId: String(25001 + i),
  bullNum: `51${YEAR - 2 - (i % 6)}${serial(i + 1, 3)}`,
  entName:
    i % 16 === 15 ? '' : pick(['禾川种公牛站', '临禾奶牛良种繁育中心', '桑柘草原良种牛（冻精）有限公司'], i),
  breed: pick(['西门塔尔牛', '荷斯坦牛', '安格斯牛', '夏洛莱牛', '牦牛'], i),
  source: pick(['自繁', '国内引进', '胚胎引进', ''], i),
  leve: pick(['特级', '一级', '特级'], i),
  chec: i % 9 === 8 ? '' : '合格',
  remark: pick([' ', '', '', '', '', '已停止采精', '', '', '', ''], i),
}))

const farms = [
  '青穗田园蔬菜专业合作社',
  '白溪果业有限公司',
  '麦溪稻香米业有限公司',
  '临禾云雾茶业（集团）有限公司',
  '桑柘生态养殖场',
  '芦洲莲藕100%自种A&B(家庭)#1农场',
  '杏川菌菇种植专业合作社',
  '禾川省粟阳县城关镇向阳村股份经济联合社高标准蔬菜水果种植加工与冷链配送示范基地',
]
/**
 * `trade` and `type` end up under different field names: `trade` as `industryTypeName` or
 * `prodCate`, `type` as `proType` or `assortment`.
 */
const farmProducts = [
  { name: '番茄', trade: '种植业', type: '蔬菜' },
  { name: '脐橙', trade: '种植业', type: '水果' },
  { name: '大米', trade: '种植业', type: '粮食' },
  { name: '绿茶', trade: '种植业', type: '茶叶' },
  { name: '鲜鸡蛋', trade: '畜牧业', type: '禽蛋' },
  { name: '莲藕', trade: '种植业', type: '水生蔬菜' },
  { name: '香菇', trade: '种植业', type: '食用菌' },
]

/** The period of a certificate, which holds for three years, and the year in which it begins. */
function certificatePeriod(i: number) {
  // Rows 0 to 3 give 1, 2, 1 and -1, so every fourth certificate has expired. That one began in
  // YEAR - 4.
  const yearsLeft = i % 4 === 3 ? -1 : 1 + (i % 2)
  return {
    year: YEAR + yearsLeft - 3,
    text: `${scatteredDay(yearsLeft - 3, i)}至${scatteredDay(yearsLeft, i)}`,
  }
}

export const pollutionFree: PollutionFreeProduct[] = times(rowsAtLeast(48), (i) => {
  const product = pick(farmProducts, i)
  const { year, text } = certificatePeriod(i)
  return {
    pdtFarmPollutionId: String(26001 + i),
    certificateId: `WGH-${year}-${serial(i + 1, 5)}`,
    applicantFullname: pick(farms, i),
    productName: product.name,
    areaCode: '690000',
    areaName: i % 12 === 11 ? '' : '禾川省',
    annualOutput: i % 6 === 5 ? '' : String(120 + i * 35),
    certificateDateStr: text,
    industryTypeName: product.trade,
    isExpire: 0,
  }
})

export const geographyMarks: GeographicalIndication[] = times(rowsAtLeast(44), (i) => {
  const product = pick(farmProducts, i)
  const city = pick(cities, i)
  const place = city.slice(0, 2)
  // Used for both the certificate number and the year of registration, which therefore agree. It
  // runs from YEAR - 3 back to YEAR - 11.
  const year = String(YEAR - 3 - (i % 9))
  return {
    pdtFarmGeographyMarkId: String(27001 + i),
    name: `${place}${pick(['', '高山', '古渡'], i)}${product.name}`,
    areaName: `禾川省${city}`,
    certiNo: `AGI${year}-${serial((i % 3) + 1, 2)}-${serial(i + 1, 5)}`,
    owner: i % 14 === 13 ? '' : `${city}${pick(['农产品行业协会', '特色产业发展中心', '农业技术推广站'], i)}`,
    registeYear: year,
    proDetail: `${place}${product.name}是当地传统名产，种养历史逾三百年。`,
    natureHumanity:
      '产地位于禾水中游，属亚热带湿润季风气候，年均气温16.8℃，无霜期290天，土层深厚，有机质丰富。\n' +
      `旧县志载：“${product.name}，出${place}者佳。”民间至今保留开园节。`,
    safeRange: `${city}所辖城关镇、柳塘镇、新畦乡等12个乡镇，东经103°21′至103°58′，北纬30°02′至30°34′。`,
    proModel: '色泽鲜亮，质地细嫩，风味浓郁。',
    production: i % 5 ? '按当地传统方式生产，并执行产品质量控制技术规范。' : '',
    packageSign: '包装上应同时标注产品名称和地理标志公共标识。',
    assortment: product.type,
    prodCate: product.trade,
  }
})

export const greenFoods: GreenFood[] = times(rowsAtLeast(48), (i) => {
  const product = pick(farmProducts, i)
  // Everything about the farm is derived from this index and not from `i`, so that rows 0 and 8,
  // which share a farm, also share its address, codes and phone number. Farm 4 has no phone in any
  // of its rows.
  const farmIndex = i % farms.length
  // The shift by one moves the expired certificates to rows 2, 6, 10 and so on, whereas
  // `pollutionFree` has them in rows 3, 7 and 11.
  const { year, text } = certificatePeriod(i + 1)
  return {
    pdtFarmGreensId: String(28001 + i),
    markNumber: `LB-${serial((i % 40) + 1, 2)}-${year}${serial(i + 1)}A`,
    entName: farms[farmIndex],
    regLabel: i % 5 === 4 ? '' : pick(['田园青', '云雾里', '稻香源', '藕花洲'], farmIndex),
    proName: product.name,
    proType: product.type,
    ton: String(80 + i * 12.5),
    entCode: `GF69${serial(farmIndex + 1, 8)}`,
    address: `禾川省${pick(cities, farmIndex)}田园路${farmIndex + 6}号`,
    // The organisation code, which is a part of the credit code.
    eduCode: creditCode(700 + farmIndex).slice(8, 17),
    phone: farmIndex === 4 ? '' : `0690-67${serial(farmIndex * 37 + 1000)}`,
    zip: '690100',
    validTerm: text,
    isExpire: 0,
  }
})
