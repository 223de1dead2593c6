import { shopCheckApi, shopCheckRecordApi, type CheckResult, type GoodsCheckGroup } from '@/api/shops'
import { goods } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areFileStoreAddresses } from '../../server/files'
import { grouped } from '../../server/grouped'
import { latestFirst, now } from '../../server/now'
import { refuseTrialAccount } from '../../server/rights'
import { accounts } from '../accounts'
import { categoryName, requireGoods, goodsOfShop, matchesSearch, requireShop, stockOf } from './shops'

interface ProductCheck {
  id: string
  shopId: string
  goodsId: string
  userId: string
  result: CheckResult
  content: string
  /** The addresses for downloading its photos. */
  images: string[]
  time: string
}

const DAY = 86_400_000
const sampleResults: [CheckResult, string][] = [
  ['合格', '标签完整，登记证号与登记信息一致，在有效期内。'],
  ['不合格', '标签未标注生产日期，责令停止销售并联系供应商。'],
  ['合格', '进货台账与实物数量相符。'],
]

const checks = collection<ProductCheck>('shopChecks', () =>
  goods
    .filter((_, i) => i % 11 === 4)
    .map((one, index) => {
      const [result, content] = sampleResults[index % 3]
      return {
        id: String(index + 1),
        shopId: one.shopId,
        goodsId: one.id,
        userId: index % 2 ? '1' : '2',
        result,
        content,
        images: [],
        time: now(-(index + 3) * DAY),
      }
    }),
)

answer(shopCheckApi.selectGoodsNameList, ({ params, user }) => {
  const { id } = requireShop(params.tenantId, user)
  const matches = goodsOfShop(id).filter((one) => matchesSearch(params.goodsName, one.name))
  return page(matches, params, (one) => ({ goodsId: one.id, goodsName: one.name, pdno: one.pdno }))
})

answer(shopCheckApi.goodsDetail, ({ params, user }) => {
  const product = requireGoods(params.goodsId, user)
  const { bought, sold, inventory } = stockOf(product)
  return {
    tenantId: product.shopId,
    goodsId: product.id,
    goodsName: product.name,
    pdno: product.pdno,
    companyName: product.company,
    goodsCategory: categoryName(product),
    packageUnit: product.packageUnit,
    inventory,
    addUpStock: bought,
    addUpSale: sold,
    loss: product.loss,
    middleUnitName: product.unit,
  }
})

/** Where the app puts the photos of these checks. */
const PHOTOS = '/nongzijianguan/checkRecord/'

const isResult = (text: string): text is CheckResult => text === '合格' || text === '不合格'

answer(shopCheckApi.checkRecordAdd, ({ params, user }) => {
  refuseTrialAccount(user)
  const { id, shopId } = requireGoods(params.goodsId, user)
  if (shopId !== params.tenantId) refuse('商品不存在')
  const content = params.checkContent.trim()
  if (!isResult(params.checkResult)) refuse('请选择检查结果')
  if (!content) refuse('请填写检查内容')
  if (!areFileStoreAddresses(params.checkImage, PHOTOS)) refuse('照片不存在')
  checks.save({
    shopId,
    goodsId: id,
    userId: user.id,
    result: params.checkResult,
    content,
    images: params.checkImage.split(',').filter(Boolean),
    time: now(),
  })
})

const officerName = (userId: string) => accounts.get(userId)?.name ?? ''

/** The shop's products that were checked, the one with the latest check first. */
answer(shopCheckRecordApi.checkRecordList, ({ params, user }) => {
  refuseTrialAccount(user)
  const { id } = requireShop(params.tenantId, user)
  const latest = checks.where('shopId', id).sort((a, b) => latestFirst(a.time, b.time))
  const checkedGoods = grouped(latest, (one) => one.goodsId).flatMap(([goodsId, itsChecks]) => {
    const product = goods.find((one) => one.id === goodsId)
    if (!product || !matchesSearch(params.searchText, product.name, product.pdno)) return []
    return {
      goodsId,
      goodsName: product.name,
      pdno: product.pdno,
      lawUserName: [...new Set(itsChecks.map((one) => officerName(one.userId)))].join('、'),
    }
  })
  return page(checkedGoods, params)
})

/** All checks of one product, officer by officer. */
answer(shopCheckRecordApi.checkRecordDetail, ({ params, user }) => {
  refuseTrialAccount(user)
  const { id } = requireGoods(params.goodsId, user)
  const latest = checks.where('goodsId', id).sort((a, b) => latestFirst(a.time, b.time))
  return grouped(latest, (one) => one.userId).map(([userId, hisChecks]): GoodsCheckGroup => ({
    map: {
      law: officerName(userId),
      shuju: hisChecks.map((one) => ({
        checkContent: one.content,
        checkResult: one.result,
        checkDate: one.time,
        imagePath: [...one.images],
      })),
    },
  }))
})
