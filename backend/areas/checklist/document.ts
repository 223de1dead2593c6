/*
 * Answers the request for an inspection's record with a stored PDF. The handler reads the
 * inspection for the asking officer, and `recordDocument` turns it into the printed fields and
 * signature lines.
 */
import { checklistApi } from '@/api/checklist'
import { partyName } from '@/rules/checkObject'
import { makePdf } from '../../documents/pdf'
import { answer } from '../../server/answer'
import { storeFile } from '../../server/files'
import { units } from '../units'
import { readCheck, type Checklist } from './held'

/**
 * The party is blank until one is chosen. The time loses its seconds, so 09:30:00 prints as 09:30.
 */
export function recordDocument(checklist: Checklist, unit: string, photos = false) {
  return makePdf({
    title: '执法检查记录表',
    blocks: [
      {
        fields: [
          ['检查对象', checklist.inspObject ? partyName(checklist.inspObject) : ''],
          ['检查时间', checklist.createTime.slice(0, 16)],
          ['检查单位', unit],
          ['检查结果', checklist.acts.join('；') || '未发现违法行为'],
        ],
      },
      ...(photos ? [{ gap: 12 }, { text: '现场检查照片记录：无' }] : []),
      { gap: 16 },
      { label: '执法人员签名：' },
      { label: '被检查人签名：' },
    ],
  })
}

answer(checklistApi.getCheckRecordPdf, async ({ params, user }) => {
  const checklist = readCheck(params.checklistId, user)
  // An unknown unit prints as blank instead of failing the request.
  const unit = units.get(user.unitId)?.name ?? ''
  const bytes = await recordDocument(checklist, unit, !!params.isShowInspPhoto)
  return { filepath: storeFile(bytes, '执法检查记录表.pdf', 'documents') }
})
