import type { InquiryRecord } from '@/api/case/inquiry'
import { questionSentence } from '@/rules/inquiryFrame'
import type { Paper } from './paper'
import { officersText, periodText, personFields, signatureLine } from './parts'

export function inquiryPaper(record: Partial<InquiryRecord>): Paper {
  return {
    organ: record.officeName ?? '',
    title: '询问笔录',
    blocks: [
      {
        fields: [
          ['询问时间', periodText(record)],
          ['询问地点', record.place ?? ''],
          ['询问机关', record.lawUnit ?? ''],
          ['询问人', officersText(record.lawUserDTOList)],
          ['记录人', officersText(record.noteUser && [record.noteUser])],
          ['被询问人', record.litigantName ?? ''],
          ...personFields(record),
        ],
      },
      { gap: 12 },
      ...(record.questionDTOList ?? []).flatMap(({ question = '', answer = '' }) => [
        // The standard questions are stored with "${…}" around what was filled in.
        { text: ['问：', ...questionSentence(question)] },
        { text: `答：${answer}` },
        { gap: 4 },
      ]),
      { gap: 8 },
      signatureLine('被询问人', record.litigantSign, {
        signedOn: record.signDate,
        says: record.verify === 'yes' ? '被询问人确认：以上内容我已看过，与我所说一致。' : '',
      }),
      { label: '询问人签名：' },
      { label: '记录人签名：' },
    ],
  }
}
