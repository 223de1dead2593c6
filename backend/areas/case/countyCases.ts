import type { CaseParty, LawPerson } from '@/api/case/investigation'
import { acts, type SampleAct } from '../../sample/laws'
import { pick, scatteredTime, serial, times } from '../../sample/tools'
import { millisecondsOf, now, timeAt } from '../../server/now'
import { liesIn } from '../area'
import { checkObjects } from '../checkObject'
import { units } from '../units'
import { partyFromObject } from './party'

/**
 * A sample case of a county's unit, of either procedure. Officers who look after several areas see these cases in their
 * statistics, spread over the last twelve months.
 */
export interface CountyCase {
  id: string
  unitId: string
  createTime: string
  party: CaseParty
  act: SampleAct
  officers: LawPerson[]
}

/**
 * Cases with ids up to this one belong to units whose officers have accounts. There are many more of them if
 * `CASE_ROWS` asks for that, to measure speed. The cases of this file have higher ids.
 */
const LAST_ID_OF_OTHERS = Math.max(200, Number(process.env.CASE_ROWS) || 0)

/** The ids of the units whose officers have no accounts here, only names. */
const UNITS = times(10, (i) => String(104 + i))
const officerNames = ['苗春生', '田守信', '丰和', '陆耕心', '江穗', '白露', '岳青禾', '段满囤']

/**
 * Makes the cases of one procedure. No unit has more than `most` of them. The factors below have no meaning of their
 * own: they only make the cases differ in time, party, act and officers.
 */
function countyCases(most: number): CountyCase[] {
  let id = LAST_ID_OF_OTHERS
  return UNITS.flatMap((unitId, unitIndex) => {
    const { area } = units.get(unitId)!
    const parties = checkObjects.filter((one) => liesIn(one.area, area))
    const caseCount = most - ((unitIndex * 3) % most)
    return times(caseCount, (i) => {
      id++
      const timeIndex = unitIndex * 5 + i * (most + 1)
      const hour = serial(9 + (timeIndex % 8), 2)
      const minute = serial((timeIndex * 7) % 60, 2)
      const party = partyFromObject(pick(parties, i + unitIndex))
      const actsOfType = acts.filter((one) => one.type === party.supervisesType)
      return {
        id: String(id),
        unitId,
        createTime: scatteredTime(timeIndex, `${hour}:${minute}:00`),
        party,
        act: pick(actsOfType, unitIndex + i * 3),
        officers: [0, 1].map((n) => ({
          userId: '',
          userName: pick(officerNames, unitIndex * 2 + n),
          lawNumber: `69${unitId}${serial(n + 1)}`,
        })),
      }
    })
  })
}

export const simpleCountyCases = () => countyCases(14)
export const countyInvestigations = () => countyCases(8)

const DAY = 86_400_000

const daysLater = (time: string, days: number) => timeAt(millisecondsOf(time) + days * DAY)

/** After how many days an investigation gets each of these approval sheets. A sheet is approved a day later. */
const dayOfSheet = { gp_filing: 3, gp_decision_approval: 25, gp_close_case: 40 } as const
type SheetOfCase = keyof typeof dayOfSheet

/** The sheets of other sample cases have lower ids. */
const FIRST_SHEET_ID = 101

/** The approved sheets of investigations that are closed. Only the first two units have closed any. */
export function sheetsOfClosedCases() {
  const daysUntilClosed = dayOfSheet.gp_close_case + 1
  const closedCases = countyInvestigations().filter(
    ({ unitId, createTime }) => UNITS.indexOf(unitId) < 2 && daysLater(createTime, daysUntilClosed) < now(),
  )
  const sheets = closedCases.flatMap(({ id, unitId, createTime }) =>
    (Object.keys(dayOfSheet) as SheetOfCase[]).map((code) => ({
      gpId: id,
      unitId,
      code,
      startTime: daysLater(createTime, dayOfSheet[code]),
      endTime: daysLater(createTime, dayOfSheet[code] + 1),
    })),
  )
  // Processes are stored in the order in which they began.
  sheets.sort((a, b) => a.startTime.localeCompare(b.startTime))
  return sheets.map((one, i) => ({ ...one, id: String(FIRST_SHEET_ID + i) }))
}
