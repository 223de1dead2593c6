import type { ScenePhoto } from '@/api/case/scenePhoto'
import { recordWords } from '@/rules/recordWords'
import type { Paper } from './paper'
import { date, names, opinionOf, evidenceIn, signatureLine } from './parts'

export function scenePhotoPaper(record: Partial<ScenePhoto>): Paper {
  return {
    title: `现场${recordWords('siteRecord', record.writType ?? 1).of}影像证据`,
    blocks: [
      ...evidenceIn(record.images),
      {
        fields: [
          ['拍摄时间', date(record.time ?? '')],
          ['拍摄地点', record.address ?? ''],
          ['拍摄内容', record.content ?? ''],
          ['拍摄人员', names(record.personDTOList)],
          ['执法人员', names(record.lawUserDTOList)],
          ['证明内容', record.certifyContent ?? ''],
        ],
      },
      { gap: 12 },
      signatureLine('当事人', record.litiSign, '', opinionOf(record)),
      signatureLine('见证人', record.witnessSign, '', record.litiSign ? '' : opinionOf(record)),
      { label: '执法人员签名：' },
    ],
  }
}
