import { checklistApi, summaryProcedureApi } from '@/api/documents'
import { makePdf } from '../documents/pdf'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { storeFile } from '../server/files'
import { partyName } from '@/rules/checkObject'
import { checkObjects, supervised } from './checkObjects'
import { units } from './units'

/** An inspection, as far as its record document needs it; the inspections themselves come with their screens. */
interface Checklist {
  id: string
  objectId: string
  officerIds: string[]
  checkTime: string
  result: string
}
export const checklists = collection<Checklist>('checklists', () => [
  { id: '1', objectId: '1', officerIds: ['1', '2'], checkTime: '2026-12-18 09:30', result: '未发现违法行为' },
])

answer(checklistApi.getCheckRecordPdf, async ({ params, user }) => {
  const checklist = checklists.get(params.checklistId)
  const object = checklist && checkObjects.get(checklist.objectId)
  if (!checklist || !object || !supervised(user).includes(object)) refuse('检查记录不存在')
  const bytes = await makePdf({
    title: '执法检查记录表',
    blocks: [
      {
        fields: [
          ['检查对象', partyName(object)],
          ['检查时间', checklist.checkTime],
          ['检查单位', units.get(user.unitId)?.name ?? ''],
          ['检查结果', checklist.result],
        ],
      },
      ...(params.isShowInspPhoto ? [{ gap: 12 }, { text: '现场检查照片记录：无' }] : []),
      { gap: 16 },
      { label: '执法人员签名：' },
      { label: '被检查人签名：' },
    ],
  })
  return { filepath: storeFile(bytes, '执法检查记录表.pdf', 'documents') }
})

/** The seal's password is the unit's own, kept by its administrator. */
answer(summaryProcedureApi.newSaveCompanySign, ({ params }) => {
  if (params.password !== (process.env.SEAL_PASSWORD ?? 'Yinzhang@2026')) refuse('密码错误', 'A0210')
})
