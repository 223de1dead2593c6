import type { CaseParty, LawPerson } from '@/api/case/investigation'
import { acts, type SampleAct } from '../../sample/laws'
import { dayAfterYears, pick, serial, times } from '../../sample/tools'
import { now } from '../../server/now'
import { liesIn } from '../area'
import { checkObjects } from '../checkObject'
import { units } from '../units'
import { partyFromObject } from './party'

/** What the counties' units have done in the last twelve months, for those who look after several areas. */
export interface CountyCase {
  id: string
  unitId: string
  createTime: string
  party: CaseParty
  act: SampleAct
  officers: LawPerson[]
}

/** Ids up to here are for the first units' cases. */
const FIRST_UNITS = Math.max(200, Number(process.env.CASE_ROWS) || 0)

/** These units' officers have no accounts here. */
const UNITS = times(10, (i) => String(104 + i))
const people = ['苗春生', '田守信', '丰和', '陆耕心', '江穗', '白露', '岳青禾', '段满囤']

function lastYear(i: number) {
  const time = ` ${serial(9 + (i % 8), 2)}:${serial((i * 7) % 60, 2)}:00`
  const thisYear = dayAfterYears(0, i, '-') + time
  return thisYear < now() ? thisYear : dayAfterYears(-1, i, '-') + time
}

/** Some units have more to do than others. */
function countyCases(most: number): CountyCase[] {
  let id = FIRST_UNITS
  return UNITS.flatMap((unitId, u) => {
    const { area } = units.get(unitId)!
    const parties = checkObjects.filter((one) => liesIn(one.area, area))
    return times(most - ((u * 3) % most), (i) => {
      const party = partyFromObject(pick(parties, i + u))
      return {
        id: String(++id),
        unitId,
        createTime: lastYear(u * 5 + i * (most + 1)),
        party,
        act: pick(
          acts.filter((one) => one.type === party.supervisesType),
          u + i * 3,
        ),
        officers: [0, 1].map((n) => ({
          userId: '',
          userName: pick(people, u * 2 + n),
          lawNumber: `69${unitId}${serial(n + 1)}`,
        })),
      }
    })
  })
}

export const simpleCountyCases = () => countyCases(14)
export const generalCountyCases = () => countyCases(8)

const DAY = 86_400_000
const later = (time: string, days: number) =>
  now(Date.parse(`${time.replace(' ', 'T')}+08:00`) + days * DAY - Date.now())

/** How long after its beginning an investigation reaches each of these sheets. */
const road = { gp_filing: 3, gp_decision_approval: 25, gp_close_case: 40 } as const

/** The approved sheets of investigations that have come to their end. */
export const sheetsOfClosedCases = () =>
  generalCountyCases()
    .filter(({ unitId, createTime }) => UNITS.indexOf(unitId) < 2 && later(createTime, 41) < now())
    .flatMap(({ id, unitId, createTime }) =>
      (Object.keys(road) as (keyof typeof road)[]).map((code) => ({
        gpId: id,
        unitId,
        code,
        startTime: later(createTime, road[code]),
        endTime: later(createTime, road[code] + 1),
      })),
    )
    .map((one, i) => ({ ...one, id: String(101 + i) }))
