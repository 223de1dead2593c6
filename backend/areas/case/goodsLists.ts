import { goodsListApi, type GoodsList, type GoodsListName } from '@/api/case/goodsList'
import { goodsListName } from '@/rules/goods'
import { productFields } from '@/rules/products'
import { goodsListPaper } from '../../documents/papers/goodsList'
import { goodsListSamples } from '../../sample/casePapers'
import { answer, refuse, REPEAT } from '../../server/answer'
import { caseDocuments, type StoredDocument } from './caseDocuments'
import { requireCaseInfo, recordsOfCase, type CaseInfo } from './caseInfo'
import { requireTwoOrMoreOfUnit } from './party'
import { caseProducts } from './products'

/** A document that names lists of goods. As long as it does, they can be signed, but neither changed nor deleted. */
interface GoodsListUse {
  documentName: string
  listIds: string[]
}

type FindUses = (gpId: string) => GoodsListUse[]
const findersOfUses: FindUses[] = []

/** A kind of document that names lists of goods adds the function that finds such documents in a case. */
export function addGoodsListUse(findUses: FindUses) {
  findersOfUses.push(findUses)
}

const nameOf = ({ id, type, num = '' }: StoredDocument<GoodsList>): GoodsListName => ({
  id,
  name: goodsListName(type),
  num,
})

const goodsLists = caseDocuments('goodsList', goodsListApi, {
  sample: goodsListSamples,
  row: (list) => ({
    ...nameOf(list),
    lawUserNames: list.gpGoodsLawUserList?.map((one) => one.userName).join(','),
  }),
  paper: goodsListPaper,
  accept({ gpGoodsLawUserList, ...sent }, { caseInfo, user, stored }) {
    const { num, gpGoodsDetailList: goods } = { ...stored, ...sent }
    if (!num) refuse('请输入编号')
    if (!goods?.length) refuse('请添加清单列表，至少1条')
    const otherLists = recordsOfCase(goodsLists.records, caseInfo).filter((one) => one.id !== stored?.id)
    if (otherLists.some((one) => one.num === num)) refuse('编号重复', REPEAT)
    return {
      ...sent,
      ...(gpGoodsLawUserList && {
        gpGoodsLawUserList: requireTwoOrMoreOfUnit(gpGoodsLawUserList, user, '请选择执法人员，至少2人'),
      }),
    }
  },
  whyLocked({ id, gpId = '' }) {
    const uses = findersOfUses.flatMap((findUses) => findUses(gpId))
    const use = uses.find(({ listIds }) => listIds.includes(id))
    return use && `${use.documentName}已引用此清单，不能修改或删除`
  },
})

/** The lists with these ids as a document names them, in the same order. Refuses lists of other cases. */
export function goodsListNames(ids: string[], caseInfo: CaseInfo): GoodsListName[] {
  const listsOfCase = recordsOfCase(goodsLists.records, caseInfo)
  return ids.map((id) => nameOf(listsOfCase.find((one) => one.id === id) ?? refuse('清单不存在')))
}

answer(goodsListApi.defaultValue, ({ params, user }) => {
  const caseInfo = requireCaseInfo(params, user)
  return {
    gpLawUserList: caseInfo.officers,
    gpGoodsDetailList: recordsOfCase(caseProducts, caseInfo).map((product) => ({
      ...productFields(product),
      lawTypeCode: product.lawTypeCode,
      proofProductId: product.proofProductId,
      // The officer fills in how much of each product is on the list.
      unit: '',
      number: '',
    })),
    litigantSign: '',
    witnessSign: '',
  }
})
