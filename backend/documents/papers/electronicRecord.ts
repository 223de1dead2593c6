import type { ElectronicRecord } from '@/api/case/electronicRecord'
import { electronicTextNames, electronicTexts } from '@/rules/electronicTexts'
import type { Paper } from './paper'
import { staysWithText, officersText, periodText, signatureLine } from './parts'

export const electronicRecordPaper = (record: Partial<ElectronicRecord>): Paper => ({
  organ: record.officeName ?? '',
  title: '电子数据证据提取笔录',
  blocks: [
    {
      fields: [
        ['时间', periodText(record)],
        ['地点', record.place ?? ''],
        ['被检查人', record.litigantName ?? ''],
        ['提取人', officersText(record.extractUser && [record.extractUser])],
        ['执法人员', officersText(record.lawUserDTOList)],
      ],
    },
    { gap: 12 },
    ...electronicTextNames.flatMap((name) => [
      { text: `${electronicTexts[name]}：`, ...staysWithText },
      { text: record[name] ?? '', indent: true },
      { gap: 8 },
    ]),
    signatureLine('被检查人', record.litigantSign, { signedOn: record.litigantSignDate }),
    signatureLine('见证人', record.witnessSign, { signedOn: record.witnessSignDate }),
    { label: '提取人签名：' },
    { label: '执法人员签名：' },
  ],
})
