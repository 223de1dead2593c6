import type { PlanHead } from '@/api/workPlan'
import { collection } from '../../server/collection'
import { liesIn } from '../area'
import { addObjectAccess, checkObjects } from '../checkObject'
import { units } from '../units'

/** A unit's plan of inspections. */
export interface Plan extends PlanHead {
  id: string
  unitId: string
  createById: string
  createTime: string
  closed: boolean
}

/** One task of a plan: which officers inspect which objects. */
export interface Assignment {
  taskAssignId: string
  planId: string
  unitId: string
  officerIds: string[]
  objectIds: string[]
  /** An area in words, where no objects were chosen. */
  area: string
}

/** The sample plans of two counties' units. */
const countyPlans = [
  { id: '3', unitId: '104', month: '2026-09' },
  { id: '4', unitId: '105', month: '2026-10' },
]
const objectsIn = (unitId: string) =>
  checkObjects
    .filter((one) => liesIn(one.area, units.get(unitId)!.area))
    .map((one) => one.checkObjectsDirectoryId)

/**
 * The inspections of these plans: each unit has inspected all of its four objects except the first. The third
 * inspection came on the 30th, after the plan's end.
 */
export const sampleCountyInspections = () =>
  countyPlans.flatMap(({ id, unitId, month }) =>
    objectsIn(unitId)
      .slice(1)
      .map((objectId, i) => ({
        unitId,
        workPlanId: id,
        taskAssignId: `${id}1`,
        objectId,
        createTime: `${month}-${i === 2 ? 30 : 12 + i * 5} 10:00:00`,
      })),
  )

/** The fields that both plans of the first unit share. */
const planOfFirstUnit = { unitId: '101', createById: '1', closed: false }

export const plans = collection<Plan>('workPlans', () => [
  {
    ...planOfFirstUnit,
    id: '1',
    createTime: '2026-12-01 09:00:00',
    planName: '冬季农资打假专项检查',
    planDesc: '种子、农药、肥料经营门店',
    urgentDegree: '2',
    planBeginTime: '2026-12-01',
    planEndTime: '2026-12-31',
  },
  {
    ...planOfFirstUnit,
    id: '2',
    createTime: '2026-11-02 09:00:00',
    planName: '秋冬种子市场检查',
    planDesc: '种子门市部',
    urgentDegree: '1',
    planBeginTime: '2026-11-01',
    planEndTime: '2027-01-15',
  },
  ...countyPlans.map(({ id, unitId, month }) => ({
    id,
    unitId,
    createById: '',
    createTime: `${month}-01 09:00:00`,
    planName: '农资经营门店例行检查',
    planDesc: '',
    urgentDegree: '1',
    planBeginTime: `${month}-01`,
    planEndTime: `${month}-28`,
    closed: false,
  })),
])
export const assignments = collection<Assignment>(
  'taskAssignments',
  () => [
    ...[
      { taskAssignId: '11', planId: '1', officerIds: ['1', '2'], objectIds: ['2', '5'] },
      { taskAssignId: '12', planId: '1', officerIds: ['1', '5'], objectIds: ['26'] },
      { taskAssignId: '21', planId: '2', officerIds: ['1', '2'], objectIds: ['2'] },
    ].map((one) => ({ ...one, unitId: '101', area: '' })),
    ...countyPlans.map(({ id, unitId }) => ({
      taskAssignId: `${id}1`,
      planId: id,
      unitId,
      officerIds: [],
      objectIds: objectsIn(unitId),
      area: '',
    })),
  ],
  'taskAssignId',
)

// An officer may open and change the objects that he is sent to, even if his unit doesn't look after them.
addObjectAccess((objectId, user) =>
  assignments
    .filter((one) => one.officerIds.includes(user.id))
    .some((one) => one.objectIds.includes(objectId)),
)
export const assignmentsOf = (planId: string) => assignments.where('planId', planId)

/** The ids of all officers who share a task with this one, his own among them. */
export const colleaguesSentWith = (officerId: string) =>
  assignments.filter((one) => one.officerIds.includes(officerId)).flatMap((one) => one.officerIds)
