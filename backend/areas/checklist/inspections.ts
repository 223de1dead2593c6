import type { Checklist as Answered, InspectedObject } from '@/api/checklist'
import type { LawPerson } from '@/api/case/investigation'
import type { CheckObjectDetail } from '@/api/checkObject'
import { partyAddress, partyName, responsiblePerson } from '@/rules/checkObject'
import type { Signing } from '../../documents/papers/inspectionRecord'
import { signatureOf } from '../../sample/casePapers'
import { day, pick, times, YEAR } from '../../sample/tools'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseUnlessMayChange, requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { wholeAddress } from '../area'
import { lawPerson } from '../case/party'
import { addObjectAccess, checkObjects, withCodeNames } from '../checkObject'
import { sampleCountyInspections, plans as workPlans } from '../workPlan/plans'
import {
  isSampleViolation,
  items,
  onInspectionChanged,
  photos,
  partOfInspection,
  sampleActsOf,
} from './records'

/** An inspection as it is kept; what it looks for and finds is kept beside it. */
export interface Checklist extends Omit<
  Answered,
  | 'companyId'
  | 'status'
  | 'processWorkPlanVO'
  | 'inspChecklistPersonList'
  | 'inspObject'
  | 'isExistsSubjectInsp'
  | 'isExistsProductInsp'
  | 'inspCorrectionNoticeList'
> {
  unitId: string
  createById: string
  officers: LawPerson[]
  inspObject?: InspectedObject & CheckObjectDetail
  /** Of the inspected party in the directory; empty while there is none. */
  objectId: string
  planName: string
  /** When the party was inspected; older records don't say. */
  inspTime?: string
  /** Who signed which form of its record. */
  signings: Record<string, Signing>
}

export const newChecklist: Omit<Checklist, 'unitId' | 'createById' | 'createTime' | 'checklistId'> = {
  caseno: '',
  casenoFirst: '',
  casenoSecond: '',
  casenoThird: '',
  casenoFourth: '',
  casenoFifth: '',
  officeName: '',
  officers: [],
  objectId: '',
  address: '',
  workPlanId: '',
  taskAssignId: '',
  planName: '',
  inspDesc: '',
  inspResult: '',
  inspOpinion: '',
  remark: '',
  hasCredit: false,
  isInspComplete: '0',
  sign: '',
  personOpinion: '',
  signings: {},
}

/** The party's record in the directory, as an inspection keeps it. */
export const inspectedObject = (objectId: string): InspectedObject & CheckObjectDetail => ({
  ...withCodeNames(checkObjects.get(objectId)!),
  checkObjectId: objectId,
})

const plans = ['', '春季农资打假专项检查', '秋季种子市场检查']

/** Of an inspection, what its record doesn't print, with the signatures themselves. */
export const unprintedFields = ['workPlanId', 'taskAssignId', 'planName', 'hasCredit'] as const
/** Those of the year before are samples, so that this year's numbers begin at 1. */
export const checklists = partOfInspection(
  collection<Checklist>(
    'checklists',
    () => [
      ...times(91, (i) => {
        const objectId = String(i ? (((i - 1) * 7) % 45) + 1 : 1)
        const party = checkObjects.get(objectId)!
        const sign = signatureOf(responsiblePerson(party) || partyName(party), `party-${objectId}`)
        const createTime = i ? `${day(-1, i - 1, '-')} 10:00:00` : `${YEAR - 1}-12-28 09:30:00`
        const found = sampleActsOf(i)
          .filter((_, n) => isSampleViolation(i, n))
          .map((act) => act.name)
        return {
          ...newChecklist,
          checklistId: String(i + 1),
          unitId: '101',
          createById: '1',
          createTime,
          caseno: `青农检〔${YEAR - 1}〕${i + 1}`,
          casenoFirst: '青',
          casenoSecond: '农',
          casenoThird: '检',
          casenoFourth: String(YEAR - 1),
          casenoFifth: String(i + 1),
          officeName: '青穗市农业农村局',
          officers: ['1', '2'].map(lawPerson),
          objectId,
          inspObject: inspectedObject(objectId),
          address: wholeAddress(party.area, partyAddress(party)),
          planName: pick(plans, i + 2),
          inspDesc: '许可资质、标签标识、台账档案和产品质量',
          inspResult: found.join('；') || '未发现违法行为',
          hasCredit: true,
          isInspComplete: '1',
          sign,
          signings: { A1: { sign, personOpinion: '', signTime: createTime } },
        }
      }),
      ...sampleCountyInspections().map((one, i) => ({
        ...newChecklist,
        ...one,
        checklistId: String(201 + i),
        createById: '',
        inspObject: inspectedObject(one.objectId),
        inspResult: i % 3 ? '未发现违法行为' : '未建立进货台账',
        isInspComplete: '1',
      })),
    ],
    'checklistId',
    { signatures: ['sign'] },
  ),
  ...unprintedFields,
  'isInspComplete',
  'sign',
  'personOpinion',
  'signings',
)

/** Its record says something else now, so whoever signed it is asked again. */
onInspectionChanged((checklistId) => {
  const { isInspComplete, signings = {} } = checklists.get(checklistId) ?? {}
  if (isInspComplete === '1' || Object.keys(signings).length)
    checklists.save({ checklistId, signings: {}, sign: '', personOpinion: '', isInspComplete: '0' })
})

/** Who inspects an object, together with whoever was sent there. */
addObjectAccess((objectId, user) =>
  checklists
    .where('objectId', objectId)
    .some((one) => one.unitId === user.unitId && one.officers.some((officer) => officer.userId === user.id)),
)

/** The inspection with that id, for officers of its unit and of the one that planned it; ends the operation otherwise. */
export function readCheck(id: string | undefined, user: Account) {
  const check = checklists.get(id)
  const planned = check && workPlans.get(check.workPlanId)?.unitId === user.unitId
  return planned ? check : requireSameUnit(check, user, '检查单不存在')
}

/** The same for who may change it and what belongs to it. */
export function readCheckToChange(id: string | undefined, user: Account) {
  const check = readCheck(id, user)
  refuseUnlessMayChange(check, user)
  return check
}

/** When the party was inspected, also for a fine that came of it. */
export const inspectionTimeOf = ({ checklistId, createTime }: { checklistId: string; createTime: string }) =>
  checklists.get(checklistId)?.inspTime || createTime

/**
 * Told before an item is answered or photographed, or the findings are written: the first time counts. What
 * waited on the phone for a network comes later than that, and says when it was (`given`).
 */
export function noteInspectionTime(checklistId: string, given = '') {
  const { inspTime, inspDesc, createTime } = checklists.get(checklistId)!
  const time = given.replace(/\b\d\b/g, '0$&')
  const at = time > createTime && time < now() ? time : now()
  const isBegun =
    inspDesc ||
    items.where('checklistId', checklistId).some((item) => item.isChecked === '1') ||
    photos.where('checklistId', checklistId).length
  if (inspTime ? at < inspTime : !isBegun) checklists.save({ checklistId, inspTime: at })
}
