import type { ElectronicRecord } from '@/api/case/electronicRecord'
import { electronicTextNames, electronicTexts } from '@/rules/electronicTexts'
import type { Paper } from './paper'
import { names, period, signatureLine } from './parts'

export const electronicRecordPaper = (record: Partial<ElectronicRecord>): Paper => ({
  title: '电子数据证据提取笔录',
  blocks: [
    { text: [record.officeName ?? ''], align: 'center' },
    {
      fields: [
        ['时间', period(record)],
        ['地点', record.place ?? ''],
        ['被检查人', record.litigantName ?? ''],
        ['提取人', names(record.extractUser && [record.extractUser])],
        ['执法人员', names(record.lawUserDTOList)],
      ],
    },
    { gap: 12 },
    ...electronicTextNames.flatMap((name) => [
      { text: [`${electronicTexts[name]}：`] },
      { text: record[name] ?? '', indent: true },
      { gap: 8 },
    ]),
    signatureLine('被检查人', record.litigantSign, record.litigantSignDate),
    signatureLine('见证人', record.witnessSign, record.witnessSignDate),
    { text: ['提取人签名：'] },
    { text: ['执法人员签名：'] },
  ],
})
