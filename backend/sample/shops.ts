import type { RecipeType } from '@/api/shops'
import { regions } from '../areas/area'
import { sampleObjects } from '../areas/checkObject'
import { now } from '../server/now'
import { fertilizerRegisters } from './fertilizers'
import { pesticideRegisters } from './pesticides'
import { varieties } from './seeds'
import { creditCode, pick, serial, times } from './tools'

/**
 * Shops that sell farm supplies, with the books that they keep. Their stock, sums and statistics are counted from these
 * books. Calculations with `i` and `shopIndex` scatter the numbers and times, and leave some fields empty.
 */

const DAY = 86_400_000
/** A time in a shop's opening hours, so many days ago. */
const timeAgo = (days: number, i = 0) =>
  `${now(-days * DAY).slice(0, 10)} ${serial(8 + (i % 10), 2)}:${serial((i * 13) % 60, 2)}:${serial((i * 29) % 60, 2)}`

interface Category {
  id: string
  name: string
  parentId: string
}

const unique = (names: string[]) => [...new Set(names)]
const categoriesIn = (parentId: string, names: string[]): Category[] =>
  names.map((name, i) => ({ id: parentId + serial(i + 1, 2), name, parentId }))

/** Ingredients that are banned. No shop sells them, not even mixed with others. */
const bannedIngredients = pesticideRegisters.flatMap((one) =>
  one.disabled === '1' ? one.constituents[0].constituentCn : [],
)
const sellable = pesticideRegisters
  .filter((one) => !one.constituents.some(({ constituentCn }) => bannedIngredients.includes(constituentCn)))
  .slice(0, 34)

export const categories: Category[] = [
  { id: '1', name: '种子', parentId: '0' },
  { id: '2', name: '农药', parentId: '0' },
  { id: '3', name: '肥料', parentId: '0' },
  ...categoriesIn('1', ['玉米种子', '水稻种子', '小麦种子']),
  // No shop sells anything of the category 杀鼠剂.
  ...categoriesIn('2', [...unique(sellable.map((one) => one.pesticideCategory)), '杀鼠剂']),
  ...categoriesIn('3', unique(fertilizerRegisters.map((one) => one.comName))),
]
const categoryNamed = (name: string) => categories.find((one) => one.name === name)!.id

/** A manufacturer's product, which several shops may sell. */
interface Product {
  pdno: string
  name: string
  company: string
  categoryId: string
  /** "200克/袋". */
  packageUnit: string
  /** "袋". */
  unit: string
  grams: number
  /** In yuan. */
  price: number
  restricted: boolean
  barCode: string
  /** How a pesticide is used. Other products have nothing here. */
  use?: { crop: string; target: string; dosage: string; method: string }
}

const packings = [
  { packageUnit: '200克/袋', unit: '袋', grams: 200 },
  { packageUnit: '1升/瓶', unit: '瓶', grams: 1000 },
  { packageUnit: '500毫升/瓶', unit: '瓶', grams: 500 },
]

const catalogue: Product[] = [
  ...sellable.map((one, i) => ({
    pdno: one.certificateCode,
    name: one.pesticideName,
    company: one.holderName,
    categoryId: categoryNamed(one.pesticideCategory),
    ...pick(packings, i),
    price: 12 + ((i * 7) % 40),
    restricted: one.disabled === '2',
    use: {
      crop: one.dosageinfos[0].cropsName,
      target: one.dosageinfos[0].controlObjects,
      dosage: one.dosageinfos[0].dosage,
      method: one.dosageinfos[0].useMethod,
    },
  })),
  ...fertilizerRegisters.slice(0, 6).map((one, i) => ({
    pdno: one.regNumber || one.tempRegNumber,
    name: one.comName,
    company: one.entName,
    categoryId: categoryNamed(one.comName),
    packageUnit: '40千克/袋',
    unit: '袋',
    grams: 40_000,
    price: 90 + i * 12,
    restricted: false,
  })),
  ...[
    { crop: '玉米', category: '玉米种子' },
    { crop: '稻', category: '水稻种子' },
    { crop: '小麦', category: '小麦种子' },
  ].map(({ crop, category }, i) => {
    const { name, number, company } = varieties.find((one) => one.crop === crop)!
    return {
      pdno: number,
      name: `${name}${crop}种子`,
      company: company.name,
      categoryId: categoryNamed(category),
      packageUnit: '2千克/袋',
      unit: '袋',
      grams: 2000,
      price: 45 + i * 8,
      restricted: false,
    }
  }),
].map((one, i) => ({ ...one, barCode: `69069${serial(i * 97 + 1, 7)}${i % 10}` }))

export interface Shop {
  id: string
  name: string
  creditCode: string
  linkman: string
  phone: string
  area: string
  /** Within its township. */
  address: string
  /** The day until which the shop keeps its books here. */
  deadline: string
  /** Licensed for restricted pesticides. */
  licensed: boolean
}

export interface Goods extends Product {
  id: string
  shopId: string
  /** Spoilt or lost, as the shop has reported it. */
  loss: number
}

interface Supplier {
  id: string
  shopId: string
  name: string
  person: string
  phone: string
  region: string
  address: string
}

export type TradeKind = 'purchase' | 'purchaseReturn' | 'sale' | 'saleReturn'

export interface Trade {
  id: string
  kind: TradeKind
  shopId: string
  /** The supplier or the customer. */
  partner: string
  supplierId?: string
  time: string
  lines: { goods: Goods; number: number; price: number }[]
}

export interface Waste {
  id: string
  kind: 'recovery' | 'disposal'
  shopId: string
  partner: string
  time: string
  lines: { name: string; description: string; price: number; number: number; kilograms: number }[]
}

const towns = regions.filter((one) => one.type === '4')
/**
 * The town of a shop. If `i` is odd, that is one of the first 20 towns, which are those of the first city. The other
 * shops are scattered over the province, but for its last towns.
 */
const townOf = (i: number) => pick(towns, i % 2 ? (i * 3) % 20 : (i * 5) % 55)
const people = ['罗满仓', '高田亩', '石耕野', '白禾', '余播种', '丁满园', '范桑梓']
const stems = ['丰收', '利民', '满仓', '田友', '助农', '春晖', '绿野']

/** For every fifth shop the deadline has passed. */
const deadlineOf = (i: number) => now((i % 5 === 3 ? -40 - i : 200 + i * 9) * DAY).slice(0, 10)

/** Shops that aren't in the directory of check objects. */
const otherShops: Shop[] = times(44, (i) => {
  const town = townOf(i)
  const name = `${town.name}${pick(stems, i)}${pick(['农资经营部', '农药经营部', '庄稼医院'], i)}`
  return {
    id: String(i + 1),
    // One name is very long and has unusual signs.
    name:
      i === 7
        ? `${town.name}A&B“满仓”农业生产资料连锁配送服务有限责任公司${town.name}第二直营门店（东市场）`
        : name,
    creditCode: creditCode(1500 + i),
    linkman: pick(people, i),
    phone: i % 9 === 8 ? '' : `1370001${serial(i + 1)}`,
    area: town.id,
    address: `农贸街${i + 2}号`,
    deadline: deadlineOf(i),
    licensed: i % 3 !== 0,
  }
})

/** Seeds, pesticides and fertilizers, as the directory of check objects codes them. */
const SUPPLIES = ['1', '2', '3']
/** Shops that are in the directory of check objects, too, with the same name and credit code as there. */
const inspectedShops = sampleObjects()
  .filter((one) => one.unitCreditCode && SUPPLIES.includes(one.supervisesTypeCode))
  .map((one, n): Shop => {
    const i = otherShops.length + n
    return {
      id: String(i + 1),
      name: one.unitName,
      creditCode: one.unitCreditCode,
      linkman: one.unitLegalPerson,
      phone: one.unitMobile,
      area: one.area,
      address: one.unitAddress.replace(/^.*(?=农贸街)/, ''),
      deadline: deadlineOf(i),
      licensed: i % 3 !== 0,
    }
  })

export const shops = [...otherShops, ...inspectedShops]

/** The index of a shop that has only just been registered, and has no goods yet. */
const EMPTY_SHOP = 12

const goodsOf = (shop: Shop, shopIndex: number): Goods[] =>
  shopIndex === EMPTY_SHOP
    ? []
    : times(7 + ((shopIndex * 5) % 19), (i) => ({
        ...pick(catalogue, shopIndex * 4 + i),
        id: `${shop.id}${serial(i + 1, 3)}`,
        shopId: shop.id,
        loss: i % 4 === 1 ? 2 : 0,
      }))

export const goods: Goods[] = shops.flatMap(goodsOf)

const suppliersOf = (shop: Shop, shopIndex: number): Supplier[] =>
  times(3, (i) => ({
    id: `${shop.id}${i + 1}`,
    shopId: shop.id,
    name: pick(
      [
        '青穗农资配送中心',
        '禾川供销农资有限公司',
        '白溪植保物资站',
        '临禾农业生产资料（集团）有限责任公司东篱仓储分公司',
      ],
      shopIndex + i,
    ),
    person: pick(people, shopIndex + i + 2),
    phone: i === 2 ? '' : `0690-555${serial(shopIndex * 7 + i + 1000)}`,
    region: '禾川省青穗市东篱区',
    address: `仓储路${shopIndex + i + 1}号`,
  }))

export const suppliers: Supplier[] = shops.flatMap(suppliersOf)

const customers = ['麦家合作社', '王稻丰', '李青苗', '赵旱田', '孙果园', '禾香家庭农场', '钱菜畦']

/**
 * A shop's purchases and what became of them: a part is sold to two customers. Of some purchases the first customer
 * returns a little, of others a little goes back to the supplier.
 */
function tradesOf(shop: Shop, shopIndex: number): Trade[] {
  const ownGoods = goods.filter((one) => one.shopId === shop.id)
  const ownSuppliers = suppliers.filter((one) => one.shopId === shop.id)
  if (!ownGoods.length) return []
  return times(ownGoods.length + (shopIndex % 6), (i) => {
    const bought =
      ownGoods.length > 1 && i % 3 === 0 ? [pick(ownGoods, i), pick(ownGoods, i + 1)] : [pick(ownGoods, i)]
    const number = 40 + ((shopIndex + i) % 8) * 20
    const boughtDaysAgo = 300 - ((i * 23 + shopIndex * 5) % 275)
    const supplier = pick(ownSuppliers, i)
    /** A trade some days after the purchase, with a `share` of what was bought. */
    const trade = (kind: TradeKind, later: number, share: number, partner: string): Trade => ({
      id: `${shop.id}${serial(i + 1, 3)}${serial(later, 2)}`,
      kind,
      shopId: shop.id,
      partner,
      time: timeAgo(boughtDaysAgo - later, shopIndex + i + later),
      lines: bought.map((one) => ({
        goods: one,
        number: Math.round(number * share),
        price: kind.startsWith('purchase') ? one.price : one.price + 5,
      })),
    })
    const firstCustomer = pick(customers, shopIndex + i)
    const secondCustomer = pick(customers, shopIndex + i * 2 + 1)
    return [
      { ...trade('purchase', 0, 1, supplier.name), supplierId: supplier.id },
      trade('sale', 6, 0.4, firstCustomer),
      trade('sale', 21, 0.25, secondCustomer),
      ...(i % 4 === 2 ? [trade('purchaseReturn', 9, 0.1, supplier.name)] : []),
      ...(i % 4 === 1 ? [trade('saleReturn', 8, 0.05, firstCustomer)] : []),
    ]
  }).flat()
}

export const trades: Trade[] = shops.flatMap(tradesOf)

const packages: [name: string, description: string, price: number][] = [
  ['农药瓶', '塑料瓶，已清洗', 0.3],
  ['农药袋', '铝箔袋', 0.1],
  ['肥料袋', '编织袋，内有残留物', 0.5],
]

/**
 * Empty packages: those that a shop took back from its customers, and those that it handed on to be disposed of. The
 * latter leave less often, but many at once.
 */
function wasteOf(shop: Shop, shopIndex: number): Waste[] {
  if (shopIndex === EMPTY_SHOP) return []
  const entries = (kind: Waste['kind'], count: number, partners: string[], size: number) =>
    times(count, (i): Waste => ({
      id: `${shop.id}${kind === 'recovery' ? 1 : 2}${serial(i + 1, 3)}`,
      kind,
      shopId: shop.id,
      partner: pick(partners, shopIndex + i),
      time: timeAgo(5 + i * 17, shopIndex + i),
      lines: packages.slice(0, 1 + (i % 3)).map(([name, description, price], n) => {
        const number = (8 + ((shopIndex + i * 3 + n) % 20)) * size
        return { name, description, price, number, kilograms: number / 20 }
      }),
    }))
  return [
    ...entries('recovery', 6 + (shopIndex % 13), customers, 1),
    ...entries('disposal', 2 + (shopIndex % 3), ['青穗市洁田环保处置有限公司', '白溪固废处理中心'], 5),
  ]
}

export const waste: Waste[] = shops.flatMap(wasteOf)

interface Crop {
  id: string
  name: string
  parentId: string
}

export const crops: Crop[] = [
  { id: '1', name: '粮食作物', parentId: '0' },
  { id: '2', name: '果树', parentId: '0' },
  { id: '3', name: '蔬菜', parentId: '0' },
  { id: '4', name: '非耕地', parentId: '0' },
  ...categoriesIn('1', ['水稻', '小麦', '玉米田']),
  ...categoriesIn('2', ['苹果树']),
  ...categoriesIn('3', ['番茄（保护地）']),
]

export interface Recipe {
  id: string
  type: RecipeType
  /** The shop whose own recipe it is. Empty for a general one, which each shop has that sells all its products. */
  shopId: string
  name: string
  cropId: string
  target: string
  products: Product[]
  level: string
  matters: string
  remark: string
}

/** What to use against a pest in a crop. Some recipes mix the product with another one for the same crop. */
function recipeFor(product: Product, i: number, type: RecipeType, shopId = ''): Recipe {
  const { crop, target } = product.use!
  const partner = catalogue.find((one) => one.use?.crop === crop && one.pdno !== product.pdno)
  return {
    // The ids of general recipes begin with 9.
    id: `${shopId || '9'}${type}${serial(i + 1, 3)}`,
    type,
    shopId,
    name: `${crop}${target}防治方`,
    cropId: crops.find((one) => one.name === crop)!.id,
    target,
    products: [product, ...(partner && i % 2 ? [partner] : [])],
    level: pick(['轻度发生', '中度发生', '重度发生'], i),
    matters: '施药时穿戴防护用品，避开高温和大风天气；空瓶空袋交回门店。',
    remark: i % 3 ? '' : '七天后复查一次。',
  }
}

const productsWithUse = catalogue.filter((one) => one.use)

/** The values of a recipe's `type`. */
const REGULAR = '0'
const BY_EXPERT = '1'
const OWN = '2'

export const recipes: Recipe[] = [
  ...productsWithUse.slice(0, 16).map((one, i) => recipeFor(one, i, i % 3 ? REGULAR : BY_EXPERT)),
  ...shops.flatMap((shop) =>
    goods
      .filter((one) => one.shopId === shop.id && one.use)
      .slice(0, Number(shop.id) % 4)
      .map((one, i) => recipeFor(one, i, OWN, shop.id)),
  ),
]
