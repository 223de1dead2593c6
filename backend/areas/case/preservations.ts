import { proofEvidApi, type PreservationNotice, type PreservedProduct } from '@/api/case/preservation'
import type { PreservationNumberParts } from '@/rules/caseNumber'
import { pronounByName, partyName } from '@/rules/checkObject'
import { kindOf } from '@/rules/documentKinds'
import { preservationPaper } from '../../documents/papers/preservation'
import { answer, refuse } from '../../server/answer'
import { lawParam } from '../common'
import { caseDocuments, type CaseDocuments } from './caseDocuments'
import { takeDocumentNumber, reserveNumberUnlessUnitTypesIt, numberParts } from './documentNumbers'
import { documentProducts } from './documentProducts'
import { goodsListNames, addGoodsListUse } from './goodsLists'
import { requireCaseInfo } from './caseInfo'
import { partyFieldsOf } from './party'

const { code: writCode, name } = kindOf('preservation')
/** The code by which the app learns that another notice has the number. */
const NUMBER_TAKEN = 'I0001'
const products = documentProducts<PreservationNotice, PreservedProduct>(
  'preservation',
  proofEvidApi,
  () => preservations,
  { idField: 'proofEvidProdId', ownerField: 'proofEvidId' },
)

/** The series in which the notice is counted, by the parts of its number. */
const seriesOf = ({ casenoThird = '', casenoFifth = '' }: Partial<PreservationNumberParts>) => ({
  writCode,
  enforceLawType: casenoThird,
  behaviorIlk: '先登',
  year: casenoFifth,
})

export const preservations: CaseDocuments<PreservationNotice> = caseDocuments('preservation', proofEvidApi, {
  // The list of notices misspells its field for the address, and the app reads it so.
  row: ({ objectName, prodAddress }) => ({ objectName, adderss: prodAddress }),
  paper: preservationPaper,
  // 0 ticks neither of the two places where the products may be kept.
  blankPaperValues: { saveType: 0 },
  // The names of the goods lists are looked up by their ids. Names that the app sends (`gpGoodsList`) don't count.
  accept({ gpGoodsList: _, gpGoodsListIds, ...sent }, { caseInfo, stored }) {
    // The notice prints the party's name from `objectName`, which follows from the fields of the party.
    const { enterpriseNature = 0, ...party } = { ...stored, ...sent }
    return {
      ...sent,
      ...(enterpriseNature && { objectName: partyName({ enterpriseNature, ...party }) }),
      ...(gpGoodsListIds && { gpGoodsListIds, gpGoodsList: goodsListNames(gpGoodsListIds, caseInfo) }),
    }
  },
  afterSave(notice, user) {
    const { id, casenoSix } = notice
    // Refuses a number that another notice has, or that is reserved for a colleague. That also undoes the save.
    if (casenoSix)
      takeDocumentNumber({ ...seriesOf(notice), no: casenoSix }, id, user, ['证据号重复', NUMBER_TAKEN])
    return products.giveIds(notice)
  },
  missingForSeal({ caseName, prodAddress, gpGoodsList, prodList, saveType, saveAddress }) {
    // In spite of its name, this field holds the illegal acts.
    if (!caseName) return '请先填写违法行为'
    if (!prodAddress) return '请先填写物品保存地点'
    if (!gpGoodsList?.length && !prodList?.length) return '请先选择清单'
    // 2: the products are kept elsewhere. 1: they stay where they are.
    return Number(saveType) === 2 && !saveAddress ? '请先填写异地保存地点' : undefined
  },
  onDelete: products.onDelete,
})

addGoodsListUse((gpId) => {
  const notices = preservations.records.where('gpId', gpId)
  return notices.map(({ gpGoodsListIds = [] }) => ({ documentName: name, listIds: gpGoodsListIds }))
})

/** Answers the first values of a new notice, from its case. */
answer(proofEvidApi.dataBack, ({ params, user }) => {
  const caseInfo = requireCaseInfo(params, user)
  const { area, unit, type, year } = numberParts(caseInfo)
  const number = {
    casenoFirst: area,
    casenoSecond: unit,
    casenoThird: type,
    // The number has the fixed word 先登 in this place, and forms and papers write it themselves.
    casenoFourth: '',
    casenoFifth: year,
  }
  const objectName = partyName(caseInfo.party)
  return {
    ...partyFieldsOf(caseInfo.party),
    ...number,
    casenoSix: reserveNumberUnlessUnitTypesIt(seriesOf(number), user),
    companyName: lawParam(user.unitId, 'office_name'),
    objectName,
    enterpriseNatureStr: pronounByName(objectName, caseInfo.party),
    caseName: caseInfo.acts.join(','),
    lawTypeCode: caseInfo.lawTypeCode,
    saveType: 1,
    linkAddress: lawParam(user.unitId, 'link_address'),
  }
})

answer(proofEvidApi.onBlurGetCaseNo, ({ params, user }) => {
  requireCaseInfo(params, user)
  return { casenoSix: reserveNumberUnlessUnitTypesIt(seriesOf(params), user) }
})

/** The parts that tell the numbers of a unit apart: law type, year and count. */
const distinctiveParts = ['casenoThird', 'casenoFifth', 'casenoSix'] as const

function isNumberOfOtherNotice(number: PreservationNumberParts, noticeId: string, unitId: string) {
  const otherNotices = preservations.records.where('unitId', unitId).filter((one) => one.id !== noticeId)
  return otherNotices.some((notice) => distinctiveParts.every((part) => notice[part] === number[part]))
}

answer(proofEvidApi.judgeCaseno, ({ params, user }) => {
  if (isNumberOfOtherNotice(params, params.proofEvidId, user.unitId)) refuse('证据号重复', NUMBER_TAKEN)
})
