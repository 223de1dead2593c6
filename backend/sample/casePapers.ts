import { decisionNumber } from '@/rules/caseNumber'
import { pronounByName, partyAddress, partyMobile, partyName, responsiblePerson } from '@/rules/checkObject'
import { goodsListName } from '@/rules/goods'
import { newFramingQuestions } from '@/rules/inquiryFrame'
import { wholeAddress } from '../areas/area'
import { findCaseInfo } from '../areas/case/caseInfo'
import { caseProducts } from '../areas/case/products'
import { lawParam } from '../areas/common'
import { lawTypeNames } from '../areas/lawType'
import { sealOf } from '../areas/units'
import { drawSignature } from '../documents/pictures'
import { lazyFile } from '../server/files'
import { acts } from './laws'

/**
 * The papers of one investigation and of one fine, written, signed and sealed as the app does it. Both are of
 * the year before, so that this year's numbers begin at 1.
 */
const INVESTIGATION = { gpId: '7', simpleProcedureId: '' }
const FINE = { gpId: '', simpleProcedureId: '7' }
/** What is sealed shares no id with other such documents, nor with a fine. */
const [VOUCHER, DECISION] = ['101', '102']

export const signatureOf = (name: string, file: string) =>
  lazyFile(`signatures/${file}.png`, '签名.png', () => drawSignature(name))

function about(reference: typeof FINE, day = 0) {
  const caseInfo = findCaseInfo(reference)!
  const { party, officers, createTime, createById, unitId } = caseInfo
  const date = new Date(Date.parse(`${createTime.slice(0, 10)}T00:00:00Z`) + day * 86_400_000)
  const on = date.toISOString().slice(0, 10)
  const name = partyName(party)
  const office = lawParam(unitId, 'office_name')
  const signer = responsiblePerson(party) || name
  return {
    ...caseInfo,
    on,
    name,
    office,
    signer,
    sign: signatureOf(signer, `party-${party.objectDirectoryId}`),
    witness: signatureOf('柳春生', 'witness'),
    address: wholeAddress(party.area, partyAddress(party)),
    suspicion: caseInfo.acts.join('、'),
    kept: {
      ...reference,
      unitId,
      createById,
      updateById: createById,
      createTime: `${on} 10:30:00`,
      updateTime: `${on} 11:20:00`,
      examineStatus: 1,
      status: 2,
    },
    seal: { examineStatus: 3, seal: sealOf(unitId), sealTime: `${on} 16:00:00` },
    head: {
      officeName: office,
      lawUnit: office,
      startTime: `${on} 10:30`,
      endTime: `${on} 11:15`,
      lawUserDTOList: officers,
      noteUser: officers[0],
      litigantName: signer,
      litigantIdcard: party.personIdcard,
      litigantMobile: partyMobile(party),
      verify: 'yes',
    },
  }
}

const productsOf = () =>
  caseProducts
    .where('gpId', INVESTIGATION.gpId)
    .map(({ id: _, unitId: __, simpleProcedureId: ___, ...product }) => product)

export const siteRecordSamples = () =>
  [INVESTIGATION, FINE].map((reference, i) => {
    const { on, name, address, suspicion, head, kept, sign, witness } = about(reference)
    return {
      ...kept,
      ...head,
      id: String(i + 1),
      type: 1,
      confirmWay: 1,
      place: address,
      siteRecord: `执法人员出示执法证件后，对${name}的经营场所进行检查。检查时发现该处涉嫌${suspicion}。当事人在场陪同，现场拍照取证。`,
      litigantSign: sign,
      litigantSignDate: on,
      witnessSign: witness,
      witnessSignDate: on,
    }
  })

export function inquirySamples() {
  const { on, office, name, suspicion, address, head, kept, sign } = about(INVESTIGATION, 2)
  const asked = newFramingQuestions(office, `${name}涉嫌${suspicion}`)
  const own = [
    { question: '请介绍一下你的经营情况。', answer: `我是${name}的负责人，主要向周边农户销售农资。` },
    { question: `执法人员检查时发现你处涉嫌${suspicion}，是否属实？`, answer: '属实，是我管理不到位。' },
    { question: '你还有什么需要补充的？', answer: '没有，我愿意接受处理。' },
  ]
  const questions = [...asked.slice(0, 3), ...own, ...asked.slice(3)]
  return [
    {
      ...kept,
      ...head,
      id: '1',
      place: address,
      questionDTOList: questions.map((one, i) => ({
        ...one,
        id: String(i + 1),
        gpProofInquiryId: '1',
        orderNo: i < questions.length - 1 ? i + 1 : 10_000,
      })),
      litigantSign: sign,
      signDate: on,
    },
  ]
}

export function samplingSamples() {
  const { on, office, name, party, suspicion, address, officers, lawTypeCode, kept, seal, sign, witness } =
    about(INVESTIGATION)
  const prodList = productsOf().map((product, i) => ({
    ...product,
    proofSamplingProdId: String(i + 1),
    proofSamplingId: VOUCHER,
    sampleBaseNum: `${(i + 2) * 10}袋`,
    sampleNum: '2袋',
  }))
  return [
    {
      ...kept,
      ...seal,
      id: VOUCHER,
      companyName: office,
      objectName: name,
      enterpriseNatureStr: pronounByName(name, party),
      time: on,
      place: address,
      caseName: suspicion,
      lawTypeCode,
      prodList,
      productNames: prodList.map((product) => product.name).join(),
      lawUserDTOList: officers,
      verify: 'yes',
      objectSign: sign,
      objectSignTime: `${on} 11:10:00`,
      witnessSign: witness,
      witnessSignTime: `${on} 11:12:00`,
    },
  ]
}

export function goodsListSamples() {
  const { officers, kept, sign, witness } = about(INVESTIGATION, 1)
  return [
    {
      ...kept,
      id: '1',
      type: 3,
      num: '财1',
      gpGoodsLawUserList: officers,
      gpGoodsDetailList: productsOf().map((product, i) => ({
        ...product,
        unit: '袋',
        number: String((i + 2) * 10),
        remark: '',
      })),
      litigantSign: sign,
      witnessSign: witness,
    },
  ]
}

export function sealDecisionSamples() {
  const [goods] = goodsListSamples()
  const { on, office, name, party, suspicion, unitId, lawTypeCode, kept, seal } = about(INVESTIGATION, 1)
  const [{ punishRegulationsList }] = acts.find((act) => suspicion.includes(act.name))!.basis[0]
    .regulationsDataAreaVOList
  return [
    {
      ...kept,
      ...seal,
      id: DECISION,
      type: 1,
      officeName: office,
      caseNo: {
        lawArea: lawParam(unitId, 'district_abbr'),
        lawUnit: lawParam(unitId, 'office_abbr'),
        lawType: lawTypeNames(lawTypeCode),
        lawTypeCode,
        lawBehaviour: '封',
        year: on.slice(0, 4),
        no: '1',
      },
      litigantName: name,
      enterpriseNatureStr: pronounByName(name, party),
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
  const { on, office, name, address, officers, kept, sign } = about(INVESTIGATION, 1)
  const [decision] = sealDecisionSamples()
  return [
    {
      ...kept,
      id: '1',
      companyName: office,
      deliveryWritName: `查封决定书【${decisionNumber(decision.caseNo)}】`,
      receiveName: name,
      deliveryTime: `${on} 16:30`,
      deliveryAddress: address,
      deliveryType: '直接送达',
      deliveryUserList: officers,
      remark: '',
      receiverSign: sign,
      receiverRelation: '本人',
    },
  ]
}
