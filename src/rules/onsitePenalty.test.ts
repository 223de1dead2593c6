import { expect, it } from 'vitest'
import { PERSON } from './checkObject'
import { ONSITE_BY_DATE, penaltyFromOnsite, penaltyToOnsite, type OnsitePenalty } from './onsitePenalty'
import { BASIS, BY_BANK, DISCRETION, discretionText, VIOLATED } from './penaltyClauses'
import { AT_ONCE, penaltySentence } from './penaltySentence'
import { partsOf } from './sentence'

const clause = (dataType: number, dataArticleNo: string) => ({
  dataId: `7-${dataArticleNo}`,
  dataLawName: '《甲法》',
  dataArticleNo,
  dataArticleContent: '应当建账。',
  dataContent: `《甲法》${dataArticleNo}应当建账。`,
  dataType,
})
/** A penalty as the older form of a fine on the spot saves it. */
const olderPenalty: OnsitePenalty = {
  lawEhaviorDesc: '未按规定建账',
  // The officer typed this clause, so it may hold any signs.
  violateClause: '乙规第九条&%#',
  basisClause: '',
  correctionPeriod: ONSITE_BY_DATE,
  correctionPeriodDate: '2026-05-03',
  isWarning: 0,
  fineAmount: '200.00',
  paymentType: BY_BANK,
  payFineBank: '农商行',
  isShowDesc: 1,
  lawList: [clause(VIOLATED, '第一条'), clause(BASIS, '第二条')],
}

it('what the older form saves opens there again as it was', () => {
  const { violateClauseList, basisClauseList, discretionList, ...otherFields } = penaltyToOnsite(
    penaltyFromOnsite(olderPenalty),
  )
  expect({ ...otherFields, lawList: [...violateClauseList, ...basisClauseList, ...discretionList] }).toEqual(
    olderPenalty,
  )
})

it.each<[title: string, change: Partial<OnsitePenalty>, words: string]>([
  ['the typed and the chosen clauses', {}, '你未按规定建账的行为，违反了乙规第九条&%#、《甲法》第一条的规定'],
  [
    'by which date the act is to be put right',
    {},
    '以及《甲法》第二条的规定，现责令你于2026年5月3日之前改正',
  ],
  ['that it is to be put right at once', { correctionPeriod: AT_ONCE }, '现责令你立即改正'],
  // In spite of the field's name, 0 adds the text of the articles.
  ['what the articles say', { isShowDesc: 0 }, '以及《甲法》第二条:“应当建账。”的规定'],
])('the decision says what the older form has sent: %s', (_, change, words) => {
  const penalty = penaltyFromOnsite({ ...olderPenalty, ...change })
  const discretion = discretionText(penalty.lawList.filter((one) => one.type === DISCRETION))
  const sentence = penaltySentence({ ...penalty, lawEhaviorName: '未建台账', discretion }, PERSON)
  const text = partsOf(sentence).map((part) => part.text)
  expect(text.join('')).toContain(words)
})
