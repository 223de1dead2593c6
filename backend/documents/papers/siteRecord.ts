import type { SiteRecord } from '@/api/case/siteRecord'
import { recordWord } from '@/rules/recordWords'
import type { Paper } from './paper'
import { names, period, person, signatureLine } from './parts'

export function siteRecordPaper(record: Partial<SiteRecord>): Paper {
  const word = recordWord('site', record.type)
  const way = record.confirmWay === 2 ? '已向当事人宣读' : '已交当事人核对'
  return {
    title: `现场${word}笔录`,
    blocks: [
      { text: [record.officeName ?? ''], align: 'center' },
      {
        fields: [
          [`${word}时间`, period(record)],
          [`${word}地点`, record.place ?? ''],
          [`${word}机关`, record.lawUnit ?? ''],
          ['当事人', record.litigantName ?? ''],
          ...person(record),
          [`${word}人员`, names(record.lawUserDTOList)],
          ['记录人', names(record.noteUser && [record.noteUser])],
        ],
      },
      { gap: 12 },
      { text: [`现场${word}情况：`] },
      { text: record.siteRecord ?? '', indent: true },
      { gap: 8 },
      { text: [`以上笔录记载情况，${way}。`] },
      ...(record.verify === 'yes' ? [{ text: '当事人确认：以上内容我已看过，情况属实。' }] : []),
      { gap: 12 },
      signatureLine('当事人', record.litigantSign, record.litigantSignDate),
      signatureLine('见证人', record.witnessSign, record.witnessSignDate),
      { text: [`${word}人员签名：`] },
      { text: [`记录人签名：`] },
    ],
  }
}
