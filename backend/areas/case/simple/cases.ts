import type { FactsVariable } from '@/api/case/factsForm'
import type { CaseParty, LawPerson } from '@/api/case/investigation'
import type { SimpleCaseRecord, SimpleParty } from '@/api/case/simple'
import { documentNumberText } from '@/rules/caseNumber'
import { partyAddress, partyName, responsiblePerson } from '@/rules/checkObject'
import { BASIS, DISCRETION, VIOLATED, withClauses, type DecisionClause } from '@/rules/penaltyClauses'
import { courtName, paddedDayText, dayText, type Remedies } from '@/rules/penaltySentence'
import { penaltyDecisionPaper } from '../../../documents/papers/penaltyDecision'
import { signedWords, type Paper } from '../../../documents/papers/paper'
import { signatureOf } from '../../../sample/casePapers'
import { acts, type SampleAct } from '../../../sample/laws'
import { day, pick, serial, times } from '../../../sample/tools'
import { collection } from '../../../server/collection'
import { now } from '../../../server/now'
import { accounts, type Account } from '../../accounts'
import { wholeAddress, withWholeAddress } from '../../area'
import { supervisedObjects } from '../../checkObject'
import { lawParam } from '../../common'
import { lawTypes } from '../../lawType'
import { sealOf } from '../../units'
import { simpleCountyCases, type CountyCase } from '../countyCases'
import { readCaseInfo, addCaseFinder } from '../caseInfo'
import type { PaperFile } from '../keptPaper'
import { lawPerson, noParty, partyFromObject } from '../party'
import { clausesOf } from './clauses'

type Derived =
  | 'caseNo'
  | 'lawType'
  | 'lawBehaviour'
  | 'lawEhavior'
  | 'clauseBasis'
  | 'violateClauseList'
  | 'basisClauseList'
  | 'discretionList'
  | 'companySign'
  | 'simpleObjectVO'

/** A fine on the spot, as it is kept. */
export interface SimpleCase extends Omit<SimpleCaseRecord, Derived> {
  unitId: string
  createById: string
  simpleObjectVO: CaseParty
  personList: LawPerson[]
  checklistId: string
  workPlanId: string
  taskAssignId: string
  /** The penalty was decided for the act that is chosen now. */
  decided: boolean
  /** An officer has picked the day of the decision; else it is the day on which it got its words. */
  dayPicked?: boolean
  /** An officer has read what the party is told about remedies. */
  informed?: boolean
  lawList: DecisionClause[]
  /** The facts as they were composed here; what an officer has written stands as it is. */
  composed?: string
  /** The same from the answers of the older form. */
  generated?: { text: string; answers: FactsVariable[] }
  /** Who changed the penalty last, and when. */
  updateTime: string
  updateById: string
  /** 1 not sealed, 2 its approval runs, 3 sealed. */
  examineStatus: number
  seal: string
  file?: PaperFile
  /** What the decision says, once somebody has signed or sealed it. */
  words?: Paper
}

/** The `page` of a case whose decision can be signed; until then it is the step where the officer was. */
export const PRODUCED = 4

/** What follows from the act, and goes with it. */
export const undecided = {
  decided: false,
  lawEhaviorDesc: '',
  violateClause: '',
  basisClause: '',
  lawList: [] as DecisionClause[],
  correctionPeriod: 1,
  correctionPeriodDate: '',
  isWarning: 1,
  fineAmount: '',
  paymentType: '',
  payFineBank: '',
}

export const unsigned = { litigantSign: '', litigantTime: '', examineStatus: 1, seal: '' }

/** How long and where a party can fight the decisions of a unit. */
export const remediesOf = (unitId: string): Remedies => ({
  reconsiderDeadlineDays: '60',
  reconsiderationUnitOne: lawParam(unitId, 'reconsider_govt'),
  litigationUnit: courtName(lawParam(unitId, 'lawsuit_unit')),
})

/** What a unit writes into each of its decisions. */
export const newCaseFields = (unitId: string, createTime: string) => ({
  ...undecided,
  ...unsigned,
  unitId,
  createTime,
  updateTime: createTime,
  updateById: '',
  page: 1,
  makeTime: paddedDayText(createTime),
  officeName: lawParam(unitId, 'office_name'),
  lawArea: lawParam(unitId, 'district_abbr'),
  lawUnit: lawParam(unitId, 'office_abbr'),
  year: createTime.slice(0, 4),
  no: '',
  lawEhaviorId: '',
  lawEhaviorName: '',
  isShowDesc: '0',
  ...remediesOf(unitId),
  illegalDesc: '',
  punishLocation: '',
  otherInfo: '',
  catchItems: '',
  gear: '',
  gearOther: '',
  checklistId: '',
  workPlanId: '',
  taskAssignId: '',
})

type Begun = Pick<SimpleCase, 'id' | 'createTime' | 'simpleObjectVO'>

/** What was decided over an act, and signed by its party. */
function decided({ id, createTime, simpleObjectVO: party }: Begun, act: SampleAct) {
  const clauses = clausesOf(act)
  const cited = (type: number) =>
    clauses
      .filter((one) => one.type === type)
      .map((one) => one.lawName + one.articleNo)
      .join('、')
  const fined = Number(id) % 4 > 0
  return {
    page: PRODUCED,
    decided: true,
    informed: true,
    lawList: clauses,
    violateClause: cited(VIOLATED),
    basisClause: cited(BASIS),
    fineAmount: fined ? String(100 + (Number(id) % 5) * 50) : '',
    paymentType: fined ? 1 : '',
    illegalDesc: `${dayText(createTime)}，执法人员检查时发现，${partyName(party)}有${act.name}的行为。`,
    punishLocation: wholeAddress(party.area, partyAddress(party)),
    litigantSign: signatureOf(
      responsiblePerson(party) || partyName(party),
      `party-${party.objectDirectoryId}`,
    ),
    litigantTime: createTime,
  }
}

const about = (act: SampleAct) => ({
  lawTypeCode: act.type,
  lawEhaviorId: act.id,
  lawEhaviorName: act.name,
})

function countyCase({ id, unitId, createTime, party, act, officers }: CountyCase): SimpleCase {
  const one = { id, createTime, simpleObjectVO: party }
  return {
    ...newCaseFields(unitId, createTime),
    ...one,
    ...about(act),
    ...decided(one, act),
    createById: '',
    personList: officers,
    no: id,
  }
}

/**
 * Those of the year before are decided and sealed, each the first of its law type, so that this year's numbers
 * begin at 1.
 */
export const simpleCaseSamples = () =>
  times(25, (i): SimpleCase => {
    const unitId = i % 3 === 2 ? '102' : '101'
    const ids = unitId === '101' ? ['1', '2'] : ['11', '12']
    const act = pick(acts, i * 2 + 1)
    const former = i % 7 === 6
    const createTime = `${day(former ? -1 : 0, i, '-')} 15:${serial(i % 60, 2)}:00`
    const one = {
      id: String(i + 1),
      createTime,
      simpleObjectVO: partyFromObject(pick(supervisedObjects(accounts.get(ids[0])!), i * 3)),
    }
    return {
      ...newCaseFields(unitId, createTime),
      ...one,
      ...about(act),
      createById: ids[0],
      personList: ids.map(lawPerson),
      ...(former && {
        ...decided(one, act),
        no: '1',
        examineStatus: 3,
        seal: sealOf(unitId),
      }),
    }
  })

export const simpleCases = collection<SimpleCase>(
  'simpleCases',
  () => [...simpleCaseSamples(), ...simpleCountyCases().map(countyCase)],
  'id',
  { signatures: ['litigantSign'] },
)

addCaseFinder('simpleProcedureId', (id) => {
  const one = simpleCases.get(id)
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
      acts: one.lawEhaviorName ? [one.lawEhaviorName] : [],
    }
  )
})

export const lawTypeOf = (code: string) => lawTypes.find((type) => type.code === code)?.shortName ?? ''

export const numberOf = ({ lawArea, lawUnit, lawTypeCode, year, no }: SimpleCase) =>
  documentNumberText({ area: lawArea, unit: lawUnit, type: lawTypeOf(lawTypeCode), word: '简罚', year, no })

/** A case has one party, so that both go by one id. */
export const shownParty = ({ id, simpleObjectVO: party }: SimpleCase): SimpleParty => ({
  ...party,
  id,
  checkObjectsDirectoryId: party.objectDirectoryId,
})

export function shownCase(one: SimpleCase) {
  const clauses = (type: number) => one.lawList.filter((clause) => clause.type === type)
  const { lawEhaviorId, lawEhaviorName } = one
  return {
    ...one,
    simpleObjectVO: shownParty(one),
    caseNo: numberOf(one),
    lawType: lawTypeOf(one.lawTypeCode),
    lawBehaviour: '简罚',
    ...(lawEhaviorId && { lawEhavior: { lawEhaviorId, lawEhaviorName } }),
    clauseBasis: one.decided ? one.basisClause || one.violateClause || '-' : '',
    violateClauseList: clauses(VIOLATED),
    basisClauseList: clauses(BASIS),
    discretionList: clauses(DISCRETION),
    companySign: one.seal,
  } satisfies SimpleCaseRecord
}

/** What the penalty's form proposes is no decision yet. */
const open = { correctionPeriod: 0, isWarning: 0 }

export function decisionPaper(one: SimpleCase, onForm = false) {
  const told = {
    ...one,
    ...(!one.decided && open),
    simpleObjectVO: withWholeAddress(one.simpleObjectVO),
  }
  return penaltyDecisionPaper(withClauses(shownCase(told)), onForm)
}

/** Of this one the unit's printed form is the decision: it has room for the facts, and nothing ticked. */
export const emptyCase: SimpleCase = {
  ...newCaseFields('', ''),
  id: '',
  createById: '',
  lawTypeCode: '',
  simpleObjectVO: { ...noParty, enterpriseNature: 0 },
  personList: [],
  illegalDesc: '\n\n',
  reconsiderDeadlineDays: '',
}

/** Puts the party's signature or the seal on. */
export function saveSigning(record: SimpleCase, change: Partial<SimpleCase>) {
  const next = { ...record, ...change }
  const words = signedWords(decisionPaper(record), record.words, decisionPaper(next))
  return simpleCases.save({ ...next, words })
}

/** The case, for officers of its unit. */
export function readSimpleCase(id: string | undefined, user: Account) {
  const caseInfo = readCaseInfo({ simpleProcedureId: id }, user)
  return { caseInfo, record: simpleCases.get(caseInfo.simpleProcedureId)! }
}

export const today = () => now().slice(0, 10)
