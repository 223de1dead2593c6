import type { Checklist as AnsweredChecklist, InspectedObject } from '@/api/checklist'
import type { LawPerson } from '@/api/case/investigation'
import type { CheckObjectDetail } from '@/api/checkObject'
import { partyAddress, partyName, responsiblePerson } from '@/rules/checkObject'
import type { Signing } from '../../documents/papers/inspectionRecord'
import { signatureOf } from '../../sample/casePapers'
import { scatteredDay, pick, times, YEAR } from '../../sample/tools'
import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseUnlessMayChange, requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { wholeAddress } from '../area'
import { caseOfficerOf } from '../case/party'
import { addObjectAccess, checkObjects, withCodeNames } from '../checkObject'
import { sampleCountyInspections, plans } from '../workPlan/plans'
import {
  isSampleViolation,
  items,
  onInspectionChanged,
  photos,
  partOfInspection,
  SAMPLE_INSPECTIONS,
  sampleActsOf,
} from './records'

/** What an inspection checks and finds is stored beside it (`records.ts`). */
export interface Checklist extends Omit<
  AnsweredChecklist,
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
  /** The id of the inspected party in the directory; empty until a party is chosen. */
  objectId: string
  planName: string
  /** When the inspection of the party began. It is missing until then, and in older records. */
  inspTime?: string
  /** The party's signature under each form of the inspection's record, by the form's `documentType`, such as "A1". */
  signings: Record<string, Signing>
}

export const firstValuesOfInspection: Omit<
  Checklist,
  'unitId' | 'createById' | 'createTime' | 'checklistId'
> = {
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
  // Becomes true when an officer rates the party after this inspection.
  hasCredit: false,
  // Becomes "1" when the party has signed all forms of the record.
  isInspComplete: '0',
  // The party's latest signature, and its opinion. `signings` has those of each form.
  sign: '',
  personOpinion: '',
  signings: {},
}

/** A copy of the party's record in the directory, which the inspection keeps. */
export const inspectedObject = (objectId: string): InspectedObject & CheckObjectDetail => ({
  ...withCodeNames(checkObjects.get(objectId)!),
  checkObjectId: objectId,
})

const planNames = ['', '春季农资打假专项检查', '秋季种子市场检查']

/** Fields of an inspection that its record doesn't print. */
export const unprintedFields = ['workPlanId', 'taskAssignId', 'planName', 'hasCredit'] as const

/** Fields that are written when the party signs the record, or when its signature is removed. */
const signingFields = ['isInspComplete', 'sign', 'personOpinion', 'signings'] as const

/**
 * All inspections. `partOfInspection` also makes a change of the inspection itself remove its signatures.
 *
 * The first unit's samples are inspections of the year before, so that its numbers of this year begin at 1. The first
 * of them is the latest one. The samples of the counties' units have no numbers.
 */
export const checklists = partOfInspection(
  collection<Checklist>(
    'checklists',
    () => [
      ...times(SAMPLE_INSPECTIONS, (i) => {
        // The first inspection is about party 1. The others are scattered over the first 45 parties of the directory.
        const objectId = i === 0 ? '1' : String((((i - 1) * 7) % 45) + 1)
        const party = checkObjects.get(objectId)!
        const sign = signatureOf(responsiblePerson(party) || partyName(party), `party-${objectId}`)
        const createTime = i === 0 ? `${YEAR - 1}-12-28 09:30:00` : `${scatteredDay(-1, i - 1, '-')} 10:00:00`
        const violations = sampleActsOf(i)
          .filter((_, n) => isSampleViolation(i, n))
          .map((act) => act.name)
        return {
          ...firstValuesOfInspection,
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
          officers: ['1', '2'].map(caseOfficerOf),
          objectId,
          inspObject: inspectedObject(objectId),
          address: wholeAddress(party.area, partyAddress(party)),
          planName: pick(planNames, i + 2),
          inspDesc: '许可资质、标签标识、台账档案和产品质量',
          inspResult: violations.join('；') || '未发现违法行为',
          hasCredit: true,
          isInspComplete: '1',
          sign,
          signings: { A1: { sign, personOpinion: '', signTime: createTime } },
        }
      }),
      ...sampleCountyInspections().map((one, i) => ({
        ...firstValuesOfInspection,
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
  // Changes of these fields don't remove the signatures.
  ...unprintedFields,
  ...signingFields,
)

// The record of a changed inspection says something else than what was signed, so the signatures are removed.
onInspectionChanged((checklistId) => {
  const { isInspComplete, signings = {} } = checklists.get(checklistId) ?? {}
  if (isInspComplete === '1' || Object.keys(signings).length)
    checklists.save({ checklistId, signings: {}, sign: '', personOpinion: '', isInspComplete: '0' })
})

// The officers of an inspection may open and change the inspected object, also one that another unit looks after.
addObjectAccess((objectId, user) =>
  checklists
    .where('objectId', objectId)
    .some((one) => one.unitId === user.unitId && one.officers.some((officer) => officer.userId === user.id)),
)

/** Ends the operation unless the officer's unit made the inspection or planned it. */
export function requireCheck(id: string | undefined, user: Account) {
  const check = checklists.get(id)
  const isPlannedByUnit = check && plans.get(check.workPlanId)?.unitId === user.unitId
  return isPlannedByUnit ? check : requireSameUnit(check ?? refuse('检查单不存在'), user)
}

/** Ends the operation unless the officer may change the inspection and what belongs to it. */
export function requireCheckToChange(id: string | undefined, user: Account) {
  const check = requireCheck(id, user)
  refuseUnlessMayChange(check, user)
  return check
}

/**
 * When the party was inspected. The record is an inspection, or a fine on the spot whose `checklistId` names the
 * inspection from which it followed. Without such an inspection, or without a time in it, the record's `createTime`
 * counts.
 */
export const inspectionTimeOf = ({ checklistId, createTime }: { checklistId: string; createTime: string }) =>
  checklists.get(checklistId)?.inspTime || createTime

/**
 * This has to be called before an item is answered or photographed, or `inspDesc` (what was inspected) is written. An
 * answer that waited on the phone for a network arrives late, and says in `answeredAt` when it was given, so the
 * earliest time counts.
 */
export function noteStartOfInspection(checklistId: string, answeredAt = '') {
  const { inspTime, inspDesc, createTime } = checklists.get(checklistId)!
  // Times compare as texts, so each number needs two digits.
  const givenTime = answeredAt.replace(/\b\d\b/g, '0$&')
  // The clock of a phone may be wrong.
  const isPossible = givenTime > createTime && givenTime < now()
  const time = isPossible ? givenTime : now()
  // Inspections of older versions may have begun without this time. They go on with the time of their creation.
  const hasBegun =
    inspDesc ||
    items.where('checklistId', checklistId).some((item) => item.isChecked === '1') ||
    photos.where('checklistId', checklistId).length
  const isEarliestTime = inspTime ? time < inspTime : !hasBegun
  if (isEarliestTime) checklists.save({ checklistId, inspTime: time })
}
