/*
 * Holds sample inspections in a collection and answers the request for an inspection's record with
 * a stored PDF. The handler gathers the inspection, its party and the name of the asking officer's
 * unit, and `recordDocument` lays them out.
 */
import { checklistApi } from '@/api/checklist'
import { partyName } from '@/rules/checkObject'
import { makePdf } from '../documents/pdf'
import { acts } from '../sample/laws'
import { day, pick, times } from '../sample/tools'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { storeFile } from '../server/files'
import { objectOf, type CheckObject } from './checkObject'
import { units } from './units'

/** An inspection, as far as its record document needs it; the inspections themselves come with their screens. */
export interface Checklist {
  id: string
  objectId: string
  officerIds: string[]
  /**
   * Goes into the record unchanged, so it is kept as text that is ready to print.
   */
  checkTime: string
  /** Empty for an inspection outside any plan. */
  planName: string
  /** What it found. */
  acts: string[]
}

const plans = ['', '春季农资打假专项检查', '秋季种子市场检查']

/**
 * The generated ids start at 2 because the first inspection has 1. As 7 and 45 share no factor,
 * the 90 samples visit each of the parties 1 to 45 twice: `i` = 7 gives 49 % 45 + 1 = 5. Every
 * seventh sample, from `i` = 6, has a finding.
 */
export const checklists = collection<Checklist>('checklists', () => [
  {
    id: '1',
    objectId: '1',
    officerIds: ['1', '2'],
    checkTime: '2026-12-18 09:30',
    planName: '',
    acts: [],
  },
  ...times(90, (i) => ({
    id: String(i + 2),
    objectId: String(((i * 7) % 45) + 1),
    officerIds: ['1', '2'],
    checkTime: `${day(-1, i, '-')} 10:00`,
    planName: pick(plans, i),
    acts: i % 7 === 6 ? [pick(acts, i).name] : [],
  })),
])

/**
 * Without findings the joined text is empty, so the result says that no violation was found.
 */
export function recordDocument(checklist: Checklist, object: CheckObject, unit: string, photos = false) {
  return makePdf({
    title: '执法检查记录表',
    blocks: [
      {
        fields: [
          ['检查对象', partyName(object)],
          ['检查时间', checklist.checkTime],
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
  const checklist = checklists.get(params.checklistId) ?? refuse('检查记录不存在')
  const object = objectOf(checklist.objectId, user)
  // The unit comes from the officer who asks, as the inspection stores none.
  const unit = units.get(user.unitId)?.name ?? ''
  const bytes = await recordDocument(checklist, object, unit, !!params.isShowInspPhoto)
  return { filepath: storeFile(bytes, '执法检查记录表.pdf', 'documents') }
})
