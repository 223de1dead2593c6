import { areaApi } from '@/api/area'
import type { Company } from '@/api/user'
import { drawSeal } from '../documents/pictures'
import { answer, page } from '../server/answer'
import { collection } from '../server/collection'
import { lazyFile } from '../server/files'
import { withNationAsFirstLevel, regionOf } from './area'

interface Unit {
  id: string
  name: string
  /** The authority in whose name the unit acts. The unit's seal always bears this name. */
  authority: string
  area: string
  /** The form of an inspection's record: 1 is the national one, 2 stands for one form for each law type. */
  regionType: number
  /** How its documents get their numbers: `NUMBERS_PROPOSED` or `NUMBERS_TYPED`. */
  caseConfig: number
}

interface UnitDepartment {
  id: string
  name: string
  unitId: string
}

/** Each document gets the next free number. */
export const NUMBERS_PROPOSED = 2
/** Officers type the numbers, and one document may have several. */
export const NUMBERS_TYPED = 3

export const authorityOf = (area: string) => `${regionOf(area)!.name}农业农村局`

export const units = collection<Unit>('units', () =>
  [
    {
      id: '101',
      name: '青穗市农业综合行政执法支队',
      area: '690100',
      regionType: 1,
      caseConfig: NUMBERS_PROPOSED,
    },
    {
      id: '102',
      name: '麦溪县农业综合行政执法大队',
      area: '690103',
      regionType: 1,
      caseConfig: NUMBERS_PROPOSED,
    },
    {
      id: '103',
      name: '白溪市农业综合行政执法支队',
      area: '690200',
      regionType: 2,
      caseConfig: NUMBERS_TYPED,
    },
    ...'690104 690105 690202 690203 690204 690302 690303 690304 690402 690403'.split(' ').map((area, i) => ({
      id: String(104 + i),
      name: `${regionOf(area)!.name}农业综合行政执法大队`,
      area,
      regionType: 1,
      caseConfig: NUMBERS_PROPOSED,
    })),
  ].map((unit) => ({ ...unit, authority: authorityOf(unit.area) })),
)

const departmentNames = ['综合科', '执法一大队', '执法二大队', '农产品质量安全科']

/** Each sample unit has the same departments. */
export const departments = collection<UnitDepartment>('departments', () =>
  units
    .all()
    .flatMap(({ id: unitId }) =>
      departmentNames.map((name, i) => ({ id: `${unitId}${i + 1}`, name, unitId })),
    ),
)

export const posts = [
  { id: '1', name: '执法队员' },
  { id: '2', name: '大队长' },
  { id: '3', name: '法制审核员' },
  { id: '4', name: '支队长' },
  { id: '5', name: '内勤' },
]

/** The third unit has no seal yet. */
const WITHOUT_SEAL = '103'
export const sealOf = (unitId: string) =>
  unitId === WITHOUT_SEAL
    ? undefined
    : lazyFile(`seals/${unitId}.png`, '印章.png', () => drawSeal(units.get(unitId)?.authority ?? ''))

// `sealOf()` also tells the file store how to draw the seal. Papers that were sealed before this start need it, too.
for (const { id } of units.all()) sealOf(id)

export function companyOf(unitId: string): Company {
  const unit = units.get(unitId)!
  const { id, name, type } = withNationAsFirstLevel(regionOf(unit.area)!)
  return { ...unit, areaDTO: { id, name, type } }
}

answer(areaApi.officePageList, ({ params }) =>
  page(
    units.filter((unit) => unit.name.includes(params.name ?? '')),
    params,
  ),
)
answer(areaApi.queryDeptTreeByUnitId, ({ params }) =>
  departments.filter((one) => one.unitId === params.officeId),
)
answer(areaApi.postList, () => posts)
