import { proofSealRecordApi } from '@/api/case/sealRecord'
import { partyName } from '@/rules/checkObject'
import { goodsListTitles } from '@/rules/goods'
import { sealWords } from '@/rules/sealSentences'
import { sealRecordPaper } from '../../documents/papers/siteRecord'
import { answer, num } from '../../server/answer'
import { caseDocuments } from './caseDocuments'
import { requireCaseInfo } from './caseInfo'
import { withCheckedOfficers } from './party'
import { sealDecisions } from './sealDecisions'

const sealRecords = caseDocuments('sealRecord', proofSealRecordApi, {
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: sealRecordPaper,
  accept: (sent, { user }) => withCheckedOfficers(sent, user, '至少选择两个检查人员'),
})

/** What the case tells about a sealing (查封) or seizure (扣押), in words for a sentence. */
interface Scene {
  party: string
  officers: string
  /** What the party is suspected of. */
  acts: string
  /** 查封 or 扣押. */
  measure: string
  goods: string
}

/**
 * Proposals for the text of the record. They say only what the case knows: whether seals were put on, or the party
 * objected, the officers add themselves.
 */
const proposals = [
  ({ party, officers, acts, measure, goods }: Scene) =>
    `因当事人${party}涉嫌${acts}，执法人员${officers}对${goods}实施${measure}。`,
  ({ party, officers, acts, measure, goods }: Scene) =>
    `当事人${party}涉嫌${acts}。执法人员${officers}现场对${goods}予以${measure}。`,
  ({ party, officers, acts, measure, goods }: Scene) =>
    `执法人员${officers}现场对当事人${party}的${goods}实施${measure}，当事人涉嫌${acts}。`,
]

answer(proofSealRecordApi.defaultRecord, ({ params, user }) => {
  const { party, officers, acts } = requireCaseInfo(params, user)
  const record = sealRecords.records.where('gpId', params.gpId).find((one) => one.id === params.id)
  const decisions = sealDecisions.records.where('gpId', params.gpId)
  // If the request doesn't name the record, the latest decision says whether goods were sealed or seized.
  const source = record ?? decisions.at(-1)
  const measure = source ? sealWords(source.type).act : '查封（扣押）'
  const decision = decisions.findLast((one) => sealWords(one.type).act === measure)
  const scene = {
    // The record may name somebody else who was present, and he isn't suspected.
    party: partyName(party),
    officers: (record?.lawUserDTOList ?? officers).map((one) => one.userName).join('、'),
    acts: acts.join('、') || '违法',
    measure,
    goods: decision?.files?.length ? goodsListTitles(decision.files) : '涉案财物',
  }
  // `params.num` counts the officer's requests for a proposal. It is 1 for the first.
  const index = (num(params.num, 1) - 1) % proposals.length
  return proposals[index](scene)
})
