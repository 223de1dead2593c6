import { decisionNumber } from '@/rules/caseNumber'
import { pronounByName, partyAddress, partyMobile, partyName, responsiblePerson } from '@/rules/checkObject'
import { goodsListName } from '@/rules/goods'
import { newFramingQuestions } from '@/rules/inquiryFrame'
import { sealStates } from '@/rules/sealProcess'
import { wholeAddress } from '../areas/area'
import { findCaseInfo } from '../areas/case/caseInfo'
import { caseProducts } from '../areas/case/products'
import { lawParam } from '../areas/common'
import { lawTypeNames } from '../areas/lawType'
import { sealOf } from '../areas/units'
import { drawSignature } from '../documents/pictures'
import { lazyFile } from '../server/files'
import { acts, provincialBasis } from './laws'

/**
 * The papers of one investigation and of one fine on the spot, written, signed and sealed as the app does it. Both
 * cases are of the year before, so that this year's numbers begin at 1.
 */
const INVESTIGATION = { gpId: '7', simpleProcedureId: '' }
const FINE = { gpId: '', simpleProcedureId: '7' }
/**
 * The ids of the two sealed papers. They differ from those of all other papers that can be sealed, fines among them,
 * because the approval of a paper's seal is looked up by the paper's id, without its kind.
 */
const SAMPLING_ID = '101'
const SEAL_DECISION_ID = '102'

/** The address of a picture with a person's signature. `file` is the picture's name. */
export const signatureOf = (name: string, file: string) =>
  lazyFile(`signatures/${file}.png`, '签名.png', () => drawSignature(name))

/** What the papers of a case take from it. `day` says how many days after the case began a paper was written. */
function paperFacts(reference: typeof FINE, day = 0) {
  const caseInfo = findCaseInfo(reference)!
  const { party, officers, createTime, createById, unitId } = caseInfo
  const begun = Date.parse(`${createTime.slice(0, 10)}T00:00:00Z`)
  const date = new Date(begun + day * 86_400_000).toISOString().slice(0, 10)
  const name = partyName(party)
  const office = lawParam(unitId, 'office_name')
  const signer = responsiblePerson(party) || name
  return {
    ...caseInfo,
    date,
    name,
    office,
    partySignature: signatureOf(signer, `party-${party.objectDirectoryId}`),
    witnessSignature: signatureOf('柳春生', 'witness'),
    address: wholeAddress(party.area, partyAddress(party)),
    suspicion: caseInfo.acts.join('、'),
    /** The fields that the back end adds to every document. */
    backEndFields: {
      ...reference,
      unitId,
      createById,
      updateById: createById,
      createTime: `${date} 10:30:00`,
      updateTime: `${date} 11:20:00`,
      examineStatus: sealStates.none,
      // The app sends this with every save of a document.
      status: 2,
    },
    sealFields: { examineStatus: sealStates.sealed, seal: sealOf(unitId), sealTime: `${date} 16:00:00` },
    recordHead: {
      officeName: office,
      lawUnit: office,
      startTime: `${date} 10:30`,
      endTime: `${date} 11:15`,
      lawUserDTOList: officers,
      noteUser: officers[0],
      litigantName: signer,
      litigantIdcard: party.personIdcard,
      litigantMobile: partyMobile(party),
      verify: 'yes',
    },
  }
}

/** The products of the investigation, as its papers copy them. */
const copiedProducts = () =>
  caseProducts
    .where('gpId', INVESTIGATION.gpId)
    .map(({ id: _, unitId: __, simpleProcedureId: ___, ...product }) => product)

export const siteRecordSamples = () =>
  [INVESTIGATION, FINE].map((reference, i) => {
    const facts = paperFacts(reference)
    const { date, name, address, suspicion } = facts
    return {
      ...facts.backEndFields,
      ...facts.recordHead,
      id: String(i + 1),
      // An inspection (not a survey), whose record was handed to the party to check.
      type: 1,
      confirmWay: 1,
      place: address,
      siteRecord: `执法人员出示执法证件后，对${name}的经营场所进行检查。检查时发现该处涉嫌${suspicion}。当事人在场陪同，现场拍照取证。`,
      litigantSign: facts.partySignature,
      litigantSignDate: date,
      witnessSign: facts.witnessSignature,
      witnessSignDate: date,
    }
  })

export function inquirySamples() {
  const facts = paperFacts(INVESTIGATION, 2)
  const { name, suspicion } = facts
  // Every inquiry begins with the same three questions and ends with the same one.
  const framingQuestions = newFramingQuestions(facts.office, `${name}涉嫌${suspicion}`)
  const ownQuestions = [
    { question: '请介绍一下你的经营情况。', answer: `我是${name}的负责人，主要向周边农户销售农资。` },
    { question: `执法人员检查时发现你处涉嫌${suspicion}，是否属实？`, answer: '属实，是我管理不到位。' },
    { question: '你还有什么需要补充的？', answer: '没有，我愿意接受处理。' },
  ]
  const questions = [...framingQuestions.slice(0, 3), ...ownQuestions, ...framingQuestions.slice(3)]
  return [
    {
      ...facts.backEndFields,
      ...facts.recordHead,
      id: '1',
      place: facts.address,
      questionDTOList: questions.map((one, i) => ({
        ...one,
        id: String(i + 1),
        gpProofInquiryId: '1',
        // The last question keeps this number, so that later ones come before it.
        orderNo: i < questions.length - 1 ? i + 1 : 10_000,
      })),
      litigantSign: facts.partySignature,
      signDate: facts.date,
    },
  ]
}

export function samplingSamples() {
  const facts = paperFacts(INVESTIGATION)
  const { date, name } = facts
  const prodList = copiedProducts().map((product, i) => ({
    ...product,
    proofSamplingProdId: String(i + 1),
    proofSamplingId: SAMPLING_ID,
    sampleBaseNum: `${(i + 2) * 10}袋`,
    sampleNum: '2袋',
  }))
  return [
    {
      ...facts.backEndFields,
      ...facts.sealFields,
      id: SAMPLING_ID,
      companyName: facts.office,
      objectName: name,
      enterpriseNatureStr: pronounByName(name, facts.party),
      time: date,
      place: facts.address,
      caseName: facts.suspicion,
      lawTypeCode: facts.lawTypeCode,
      prodList,
      productNames: prodList.map((product) => product.name).join(),
      lawUserDTOList: facts.officers,
      verify: 'yes',
      objectSign: facts.partySignature,
      objectSignTime: `${date} 11:10:00`,
      witnessSign: facts.witnessSignature,
      witnessSignTime: `${date} 11:12:00`,
    },
  ]
}

export function goodsListSamples() {
  const facts = paperFacts(INVESTIGATION, 1)
  return [
    {
      ...facts.backEndFields,
      id: '1',
      // A list of things, not of places or facilities.
      type: 3,
      num: '财1',
      gpGoodsLawUserList: facts.officers,
      gpGoodsDetailList: copiedProducts().map((product, i) => ({
        ...product,
        unit: '袋',
        number: String((i + 2) * 10),
        remark: '',
      })),
      litigantSign: facts.partySignature,
      witnessSign: facts.witnessSignature,
    },
  ]
}

export function sealDecisionSamples() {
  const [goods] = goodsListSamples()
  const facts = paperFacts(INVESTIGATION, 1)
  const { name, suspicion, unitId, lawTypeCode } = facts
  const act = acts.find((one) => suspicion.includes(one.name))!
  const { punishRegulationsList } = provincialBasis(act)
  return [
    {
      ...facts.backEndFields,
      ...facts.sealFields,
      id: SEAL_DECISION_ID,
      // A sealing, not a seizure.
      type: 1,
      officeName: facts.office,
      caseNo: {
        lawArea: lawParam(unitId, 'district_abbr'),
        lawUnit: lawParam(unitId, 'office_abbr'),
        lawType: lawTypeNames(lawTypeCode),
        lawTypeCode,
        lawBehaviour: '封',
        year: facts.date.slice(0, 4),
        no: '1',
      },
      litigantName: name,
      enterpriseNatureStr: pronounByName(name, facts.party),
      lawbehaName: suspicion,
      lawbehaPunishwith: punishRegulationsList.map((one) => one.lawName + one.articleNo).join('、'),
      day: '30',
      governmentName: lawParam(unitId, 'reconsider_govt'),
      courtName: `${lawParam(unitId, 'lawsuit_unit')}人民法院`,
      linkMan: '高田亩',
      linkPhone: '13900001001',
      linkAddress: lawParam(unitId, 'link_address'),
      sealType: '财物',
      goodsListIds: [goods.id],
      files: [{ id: goods.id, name: goodsListName(goods.type), num: goods.num }],
    },
  ]
}

export function deliverySamples() {
  const facts = paperFacts(INVESTIGATION, 1)
  const [decision] = sealDecisionSamples()
  return [
    {
      ...facts.backEndFields,
      id: '1',
      companyName: facts.office,
      deliveryWritName: `查封决定书【${decisionNumber(decision.caseNo)}】`,
      receiveName: facts.name,
      deliveryTime: `${facts.date} 16:30`,
      deliveryAddress: facts.address,
      deliveryType: '直接送达',
      deliveryUserList: facts.officers,
      remark: '',
      receiverSign: facts.partySignature,
      receiverRelation: '本人',
    },
  ]
}
