import type { ExtractionItem } from '@/api/case/extraction'
import type { Photocopy } from '@/api/case/photocopy'
import type { Paper } from './paper'
import { timeText, evidenceBlocks, officersText, opinionLine, staysWithPhoto, signatureLine } from './parts'

export function extractionPaper(item: Partial<ExtractionItem>): Paper {
  return {
    organ: item.companyName ?? '',
    title: '证据提取单',
    blocks: [
      { fields: [['证据名称', item.typeName ?? '']] },
      { gap: 12 },
      ...evidenceBlocks(item.images),
      {
        fields: [
          ['取证地点', item.place ?? ''],
          ['取证时间', timeText(item.time ?? '')],
          ['取证人员', officersText(item.personDTO && [item.personDTO])],
          ['执法人员', officersText(item.lawUserDTOList)],
        ],
      },
      { gap: 12 },
      signatureLine('当事人', item.sign, { says: opinionLine(item) }),
      signatureLine('见证人', item.witnessSign),
      { label: '执法人员签名：' },
    ],
  }
}

export function photocopyPaper(copy: Partial<Photocopy>): Paper {
  return {
    title: '现场检查（勘验）影印证据',
    blocks: [
      { fields: [['证据名称', copy.typeName ?? '']], ...staysWithPhoto },
      { gap: 12 },
      ...evidenceBlocks(copy.images),
      { gap: 12 },
      signatureLine('当事人', copy.sign, { says: opinionLine(copy) }),
    ],
  }
}
