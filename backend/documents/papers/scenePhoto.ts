import type { ScenePhoto } from '@/api/case/scenePhoto'
import { recordWords } from '@/rules/recordWords'
import type { Paper } from './paper'
import { timeText, evidenceBlocks, officersText, opinionLine, signatureLine } from './parts'

export function scenePhotoPaper(record: Partial<ScenePhoto>): Paper {
  // The opinion about the photos stands beside one signature: the party's, or else the witness's. `signatureLine`
  // leaves it out where nobody has signed.
  const opinion = opinionLine(record)
  const opinionOfWitness = record.litiSign ? '' : opinion
  // 1 inspection, 2 survey. Without a type, the photos were taken at an inspection.
  const type = record.writType ?? 1
  return {
    title: `现场${recordWords('siteRecord', type).act}影像证据`,
    blocks: [
      ...evidenceBlocks(record.images),
      {
        fields: [
          ['拍摄时间', timeText(record.time ?? '')],
          ['拍摄地点', record.address ?? ''],
          ['拍摄内容', record.content ?? ''],
          ['拍摄人员', officersText(record.personDTOList)],
          ['执法人员', officersText(record.lawUserDTOList)],
          ['证明内容', record.certifyContent ?? ''],
        ],
      },
      { gap: 12 },
      signatureLine('当事人', record.litiSign, { says: opinion }),
      signatureLine('见证人', record.witnessSign, { says: opinionOfWitness }),
      { label: '执法人员签名：' },
    ],
  }
}
