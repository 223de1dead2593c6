import type { SimpleCaseRecord, SimpleParty } from '@/api/case/simple'
import { decisionRows } from '@/rules/decisionForm'
import { BY_BANK, PAID_ON_THE_SPOT } from '@/rules/penaltyClauses'
import { AT_ONCE, BY_DATE, rightsToldSentence, paymentWords, penaltySentence } from '@/rules/penaltySentence'
import { box, shortGap, wideGap, type Sentence } from '@/rules/sentence'
import type { Paper } from './paper'
import { dateInGaps } from './parts'

type Decision = SimpleCaseRecord & { discretion: string; simpleObjectVO: SimpleParty }

/** The unit's printed form offers every kind of penalty with a box to tick. */
function penaltyToTick(decision: Decision): Sentence[] {
  const { correctionPeriod, correctionPeriodDate, isWarning, fineAmount, paymentType, payFineBank } = decision
  const atOnce = Number(correctionPeriod) === AT_ONCE
  const byDate = Number(correctionPeriod) === BY_DATE
  const onTheSpot = !!fineAmount && Number(paymentType) === PAID_ON_THE_SPOT
  const byBank = !!fineAmount && Number(paymentType) === BY_BANK
  const showsChoices = true
  const sentence = penaltySentence(decision, decision.simpleObjectVO.enterpriseNature, showsChoices)
  const parts = typeof sentence === 'string' ? [sentence] : sentence
  return [
    // The sentence ticks "at once" unless a date was chosen. The form ticks it only if the officer has chosen it, and
    // has a gap each for year, month and day. So the boxes of the sentence are replaced.
    parts.flatMap((part) => {
      if (typeof part === 'string') return [part]
      if (part.gap === 'atOnce') return [box('atOnce', atOnce, '立即')]
      if (part.gap !== 'byDate') return [part]
      return [box('byDate', byDate, '于'), ...dateInGaps(byDate ? correctionPeriodDate : ''), '之前']
    }),
    [box('isWarning', Number(isWarning) === 1, '警告；')],
    [box('fined', !!fineAmount, '罚款'), shortGap('fineAmount', fineAmount), '元；'],
    [paymentWords.how, box('onTheSpot', onTheSpot, `${paymentWords.onTheSpot}；`)],
    [
      box('byBank', byBank, paymentWords.byBank),
      wideGap('payFineBank', byBank ? payFineBank : ''),
      paymentWords.payTheFine,
    ],
    [paymentWords.ifPaidLate],
  ]
}

/** With `onForm`, the paper shows all kinds of penalties with boxes, as the unit's printed form does. */
export function penaltyDecisionPaper(record: Decision, onForm = false): Paper {
  const { litigantSign, personList, simpleObjectVO } = record
  const officer = (i: number) => [
    '执法人员：',
    shortGap('userName', personList[i]?.userName),
    '　　执法证件号：',
    shortGap('lawNumber', personList[i]?.lawNumber),
  ]
  return {
    organ: record.officeName,
    title: '当场行政处罚决定书',
    number: record.caseNo,
    look: 'dense',
    blocks: [
      { form: decisionRows(record, onForm ? penaltyToTick(record) : undefined) },
      { gap: 6 },
      { text: rightsToldSentence(simpleObjectVO.enterpriseNature), indent: true },
      { text: ['处罚地点：', wideGap('punishLocation', record.punishLocation)] },
      { text: officer(0) },
      { text: officer(1) },
      {
        label: '当事人确认及签收：',
        signatures: litigantSign ? [litigantSign] : [],
        date: ['签收时间：', ...dateInGaps(litigantSign && record.litigantTime)],
      },
      { closing: [record.officeName, dateInGaps(record.makeTime)], seal: record.companySign },
    ],
  }
}
