import { proofSealRecordApi } from '@/api/case/sealRecord'
import { partyName } from '@/rules/checkObject'
import { goodsTitles } from '@/rules/goods'
import { sealWords } from '@/rules/sealSentences'
import { sealRecordPaper } from '../../documents/papers/siteRecord'
import { answer, num } from '../../server/answer'
import { caseDocuments } from './caseDocuments'
import { heldCase } from './heldCase'
import { withOfficers } from './party'
import { sealDecisions } from './sealDecisions'

caseDocuments('sealRecord', proofSealRecordApi, {
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: sealRecordPaper,
  accept: (sent, { user }) => withOfficers(sent, user, '至少选择两个检查人员'),
})

interface Scene {
  party: string
  officers: string
  acts: string
  act: string
  goods: string
}

const texts = [
  ({ party, officers, act, goods }: Scene) =>
    `执法人员${officers}向当事人${party}出示执法证件，当场告知${act}的理由、依据以及其依法享有的权利、救济途径，听取了当事人的陈述和申辩。经清点，对${goods}予以${act}，当场交付决定书和清单。`,
  ({ party, officers, acts, act, goods }: Scene) =>
    `因当事人${party}涉嫌${acts}，执法人员${officers}出示执法证件后，在当事人在场的情况下实施${act}。执法人员对${goods}逐件清点、登记造册，加贴封条并拍照。`,
  ({ party, officers, act, goods }: Scene) =>
    `执法人员${officers}表明身份后，通知当事人${party}到场。当事人核对了${goods}，对名称、规格、数量没有异议。执法人员实施${act}，告知当事人不得使用、销售、转移、损毁、隐匿。`,
]

/** What the case's last decision names is what was sealed. */
answer(proofSealRecordApi.defaultRecord, ({ params, user }) => {
  const { party, officers, acts } = heldCase(params, user)
  const decision = sealDecisions.records.where('gpId', params.gpId).at(-1)
  const scene = {
    party: partyName(party),
    officers: officers.map((one) => one.userName).join('、'),
    acts: acts.join('、') || '违法',
    act: decision ? sealWords(decision.type).act : '查封（扣押）',
    goods: decision?.files?.length ? goodsTitles(decision.files) : '涉案财物',
  }
  return texts[(num(params.num, 1) - 1) % texts.length](scene)
})
