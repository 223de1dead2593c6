import { goodsListApi, type GoodsList, type GoodsListName } from '@/api/case/goodsList'
import { goodsListName } from '@/rules/goods'
import { goodsListPaper } from '../../documents/papers/goodsList'
import { goodsListSamples } from '../../sample/casePapers'
import { answer, refuse } from '../../server/answer'
import { caseDocuments, type StoredDocument } from './caseDocuments'
import { readCaseInfo, recordsOfCase, type CaseInfo } from './caseInfo'
import { twoOrMoreOfficers } from './party'
import { caseProducts } from './products'

/** Finds the lists that documents of a case name, with what those documents are called. */
type Naming = (gpId: string) => { by: string; ids: string[] }[]
const namings: Naming[] = []

/** What a document names stays as it is. */
export const addGoodsListUse = (naming: Naming) => void namings.push(naming)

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
    const { num, gpGoodsDetailList: rows } = { ...stored, ...sent }
    if (!num) refuse('请输入编号')
    if (!rows?.length) refuse('请添加清单列表，至少1条')
    if (recordsOfCase(goodsLists.records, caseInfo).some((one) => one.num === num && one.id !== stored?.id))
      refuse('编号重复', 'A0507')
    return {
      ...sent,
      ...(gpGoodsLawUserList && {
        gpGoodsLawUserList: twoOrMoreOfficers(gpGoodsLawUserList, user, '请选择执法人员，至少2人'),
      }),
    }
  },
  whyFixed({ id, gpId = '' }) {
    const naming = namings.flatMap((find) => find(gpId)).find(({ ids }) => ids.includes(id))
    return naming && `${naming.by}已引用此清单，不能修改或删除`
  },
})

/** The lists as a document copies them, in its order. */
export const goodsListNames = (ids: string[], caseInfo: CaseInfo): GoodsListName[] =>
  ids.map((id) =>
    nameOf(recordsOfCase(goodsLists.records, caseInfo).find((one) => one.id === id) ?? refuse('清单不存在')),
  )

answer(goodsListApi.defaultValue, ({ params, user }) => {
  const caseInfo = readCaseInfo(params, user)
  return {
    gpLawUserList: caseInfo.officers,
    gpGoodsDetailList: recordsOfCase(caseProducts, caseInfo).map(
      ({ name, spec, company, brand, productCode, companyCode, batch, lawTypeCode, proofProductId }) => ({
        name,
        spec,
        company,
        brand,
        productCode,
        companyCode,
        batch,
        lawTypeCode,
        proofProductId,
        unit: '',
        number: '',
      }),
    ),
    litigantSign: '',
    witnessSign: '',
  }
})
