import type { SimpleCaseRecord, SimpleParty } from '@/api/case/simple'
import { decisionRows } from '@/rules/decisionForm'
import { hearingSentence, writtenDay } from '@/rules/penaltySentence'
import { gap } from '@/rules/sentence'
import type { Paper } from './paper'

export function penaltyDecisionPaper(
  record: SimpleCaseRecord & { discretion: string; simpleObjectVO: SimpleParty },
): Paper {
  const { litigantSign, personList, simpleObjectVO } = record
  const officer = (i: number) => [
    '执法人员：',
    gap('userName', personList[i]?.userName),
    '　　执法证件号：',
    gap('lawNumber', personList[i]?.lawNumber),
  ]
  return {
    title: '当场行政处罚决定书',
    number: record.caseNo,
    blocks: [
      { text: [record.officeName], align: 'center' },
      { form: decisionRows(record) },
      { gap: 10 },
      { text: hearingSentence(simpleObjectVO.enterpriseNature), indent: true },
      { text: ['处罚地点：', gap('punishLocation', record.punishLocation)] },
      { text: officer(0) },
      { text: officer(1) },
      {
        label: '当事人确认及签收：',
        signatures: litigantSign ? [litigantSign] : [],
        ...(litigantSign && { date: `签收时间：${writtenDay(record.litigantTime)}` }),
      },
      { closing: [record.officeName, writtenDay(record.makeTime)], seal: record.companySign },
    ],
  }
}
