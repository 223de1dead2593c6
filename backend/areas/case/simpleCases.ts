import type { CaseParty, LawPerson } from '@/api/case/investigation'
import { acts } from '../../sample/laws'
import { day, pick, serial, times } from '../../sample/tools'
import { collection } from '../../server/collection'
import { checkObjects } from '../checkObject'
import { holdCases } from './heldCase'
import { lawPerson, partyFrom } from './party'

/** A fine on the spot. */
export interface SimpleCase {
  id: string
  unitId: string
  createById: string
  createTime: string
  /** The step at which its decision goes on; 4 once the decision was produced. */
  page: number
  caseNo: string
  lawTypeCode: string
  lawEhaviorId: string
  /** The inspection that it came from. */
  checklistId: string
  simpleObjectVO: CaseParty
  personList: LawPerson[]
}

export const simpleCases = collection<SimpleCase>('simpleCases', () =>
  times(25, (i) => {
    const unitId = i % 3 === 2 ? '102' : '101'
    const ids = unitId === '101' ? ['1', '2'] : ['11', '12']
    const act = pick(acts, i * 2 + 1)
    return {
      id: String(i + 1),
      unitId,
      createById: ids[0],
      createTime: `${day(i % 7 === 6 ? -1 : 0, i, '-')} 15:${serial(i % 60, 2)}:00`,
      page: 1,
      caseNo: '',
      lawTypeCode: act.type,
      lawEhaviorId: act.id,
      checklistId: '',
      simpleObjectVO: partyFrom(pick(checkObjects.all(), i * 3)),
      personList: ids.map(lawPerson),
    }
  }),
)

holdCases('simpleProcedureId', (id) => {
  const one = simpleCases.get(id)
  const act = acts.find((known) => known.id === one?.lawEhaviorId)
  return (
    one && {
      gpId: '',
      simpleProcedureId: one.id,
      unitId: one.unitId,
      createById: one.createById,
      createTime: one.createTime,
      officers: one.personList,
      lawTypeCode: one.lawTypeCode,
      party: one.simpleObjectVO,
      acts: act ? [act.name] : [],
    }
  )
})
