import { proofSealDeciApi, type SealDecision, type SealedProduct } from '@/api/case/sealDecision'
import { decisionNumber } from '@/rules/caseNumber'
import { pronounByName, partyName } from '@/rules/checkObject'
import { kindOf } from '@/rules/documentKinds'
import { fullCourtName } from '@/rules/penaltySentence'
import { sealWords } from '@/rules/sealSentences'
import { sealDecisionPaper } from '../../documents/papers/sealDecision'
import { sealDecisionSamples } from '../../sample/casePapers'
import { answer, REPEAT } from '../../server/answer'
import type { Account } from '../accounts'
import { lawParam } from '../common'
import { addSampleNumbers } from '../numbers'
import { caseDocuments, type CaseDocuments, type StoredDocument } from './caseDocuments'
import { isDelivered } from './deliveries'
import { takeDocumentNumber, reserveNumberUnlessUnitTypesIt, numberParts } from './documentNumbers'
import { documentProducts } from './documentProducts'
import { goodsListNames, addGoodsListUse } from './goodsLists'
import { requireCaseInfo } from './caseInfo'

const writCode = kindOf('sealDecision').code
const products = documentProducts<SealDecision, SealedProduct>(
  'sealDecision',
  proofSealDeciApi,
  () => sealDecisions,
  { idField: 'id', ownerField: 'sealDeciId' },
)

// The sample decisions have numbers, which nobody else may get.
addSampleNumbers(() =>
  sealDecisionSamples().map(({ id, unitId, caseNo: { lawType, lawBehaviour, year, no } }) => ({
    unitId,
    kind: writCode,
    mark: lawType + lawBehaviour,
    year,
    no,
    recordId: id,
  })),
)

/** If another decision has the number, or it is reserved for a colleague, the save is refused and undone. */
function takeNumberOf({ id, caseNo }: StoredDocument<SealDecision>, user: Account) {
  if (!caseNo) return
  const { lawType: enforceLawType, lawBehaviour: behaviorIlk, year, no } = caseNo
  const refusal: [message: string, code: string] = ['文书编号重复', REPEAT]
  takeDocumentNumber({ writCode, enforceLawType, behaviorIlk, year, no }, id, user, refusal)
}

export const sealDecisions: CaseDocuments<SealDecision> = caseDocuments('sealDecision', proofSealDeciApi, {
  sample: sealDecisionSamples,
  row: ({ type, caseNo, litigantName }) => ({ type, caseNo, litigantName }),
  paper: sealDecisionPaper,
  // The names of the goods lists are looked up by their ids. Names that the app sends (`files`) don't count.
  accept: ({ files: _, goodsListIds, ...sent }, { caseInfo }) => ({
    ...sent,
    ...(goodsListIds && { goodsListIds, files: goodsListNames(goodsListIds, caseInfo) }),
  }),
  afterSave(decision, user) {
    takeNumberOf(decision, user)
    return products.giveIds(decision)
  },
  whyLocked({ gpId = '', caseNo }) {
    const number = decisionNumber(caseNo)
    return number && isDelivered(gpId, number) ? '本决定书已送达当事人，不能修改或删除' : undefined
  },
  // Here the seal is the unit's stamp on the paper, not the sealing of goods.
  missingForSeal: ({ type, lawbehaName, lawbehaPunishwith, day, files, prodList }) => {
    if (!lawbehaName) return '请先填写违法行为'
    if (!lawbehaPunishwith) return '请先填写处罚依据'
    if (!files?.length && !prodList?.length) return '请先选择清单'
    return day ? undefined : `请先填写${sealWords(type).act}天数`
  },
  onDelete: products.onDelete,
})

addGoodsListUse((gpId) => {
  const decisions = sealDecisions.records.where('gpId', gpId)
  return decisions.map(({ type, goodsListIds = [] }) => ({
    documentName: `${sealWords(type).act}决定书`,
    listIds: goodsListIds,
  }))
})

answer(proofSealDeciApi.defaultValue, ({ params, user }) => {
  const caseInfo = requireCaseInfo(params, user)
  const { area, unit, type: lawType, year } = numberParts(caseInfo)
  const { mark: lawBehaviour } = sealWords(params.type)
  const name = partyName(caseInfo.party)
  const unitParam = (code: string) => lawParam(user.unitId, code)
  return {
    officeName: unitParam('office_name'),
    caseNo: {
      lawArea: area,
      lawUnit: unit,
      lawType,
      lawTypeCode: caseInfo.lawTypeCode,
      lawBehaviour,
      year,
      no: reserveNumberUnlessUnitTypesIt(
        { writCode, enforceLawType: lawType, behaviorIlk: lawBehaviour, year },
        user,
      ),
    },
    litigantName: name,
    enterpriseNatureStr: pronounByName(name, caseInfo.party),
    lawbehaName: caseInfo.acts.join(','),
    day: unitParam('detain_day'),
    governmentName: unitParam('reconsider_govt'),
    courtName: fullCourtName(unitParam('lawsuit_unit')),
    linkAddress: unitParam('link_address'),
  }
})

answer(proofSealDeciApi.getNo, ({ params, user }) => {
  requireCaseInfo(params, user)
  return { no: reserveNumberUnlessUnitTypesIt({ writCode, ...params }, user) }
})
