import type { FactsVariable } from '@/api/case/factsForm'
import type { CaseParty, LawPerson } from '@/api/case/investigation'
import type { SimpleCaseRecord, SimpleParty } from '@/api/case/simple'
import { documentNumberText } from '@/rules/caseNumber'
import { partyAddress, partyName, responsiblePerson } from '@/rules/checkObject'
import {
  BASIS,
  DISCRETION,
  PAID_ON_THE_SPOT,
  VIOLATED,
  withClauses,
  type DecisionClause,
} from '@/rules/penaltyClauses'
import { AT_ONCE, fullCourtName, paddedDayText, dayText, type Remedies } from '@/rules/penaltySentence'
import { sealStates } from '@/rules/sealProcess'
import { penaltyDecisionPaper } from '../../../documents/papers/penaltyDecision'
import { paperAtSigning, type Paper } from '../../../documents/papers/paper'
import { signatureOf } from '../../../sample/casePapers'
import { acts, type SampleAct } from '../../../sample/laws'
import { pick, scatteredTime, scatteredDay, serial, times } from '../../../sample/tools'
import { collection } from '../../../server/collection'
import { now } from '../../../server/now'
import { accounts, type Account } from '../../accounts'
import { wholeAddress, withWholeAddress } from '../../area'
import { objectsLookedAfter } from '../../checkObject'
import { lawParam } from '../../common'
import { lawTypes } from '../../lawType'
import { sealOf } from '../../units'
import { simpleCountyCases, type CountyCase } from '../countyCases'
import { requireCaseInfo, addCaseFinder } from '../caseInfo'
import type { PaperFile } from '../keptPaper'
import { caseOfficerOf, noParty, partyFromObject } from '../party'
import { clausesOf } from './clauses'

/** Fields that are worked out when a case is shown, or stored in another form. */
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

/** A fine on the spot, as it is stored. */
export interface SimpleCase extends Omit<SimpleCaseRecord, Derived> {
  unitId: string
  createById: string
  simpleObjectVO: CaseParty
  personList: LawPerson[]
  checklistId: string
  workPlanId: string
  taskAssignId: string
  /** An officer has decided the penalty for the act that is chosen now. */
  decided: boolean
  /** An officer has picked the day of the decision. Otherwise that is the day on which its words last changed. */
  dayPicked?: boolean
  /** An officer has seen what the decision tells the party about appeals. */
  informed?: boolean
  lawList: DecisionClause[]
  /**
   * The facts as the newer form worded them last. As long as `illegalDesc` says the same, they are worded anew when the
   * case changes. Any other words are an officer's own, and stay.
   */
  composed?: string
  /** The facts as the older form worded them last, with the officer's answers of which it made them. */
  generated?: { text: string; answers: FactsVariable[] }
  /** Who changed the penalty last, and when. */
  updateTime: string
  updateById: string
  /** One of `sealStates`. */
  examineStatus: number
  seal: string
  file?: PaperFile
  /**
   * The decision as it was signed or sealed: later versions of this system may word it otherwise. It counts only while
   * the decision has a signature or seal.
   */
  words?: Paper
}

/** The `page` of a case is the step at which the officer goes on. This is the first one. */
export const FIRST_STEP = 1
/**
 * The `page` of a case whose decision was produced: it got its facts and its number. It can be signed as long as the
 * case is also `decided`.
 */
export const PRODUCED = 4
export const isProduced = ({ page }: SimpleCase) => page === PRODUCED

/**
 * The fields of the penalty before it is decided. They are set back to these when another act is chosen. With these
 * values both forms of a fine propose that the act is put right at once. The newer form also proposes a warning.
 */
export const undecidedPenalty = {
  decided: false,
  lawEhaviorDesc: '',
  violateClause: '',
  basisClause: '',
  lawList: [] as DecisionClause[],
  correctionPeriod: AT_ONCE,
  correctionPeriodDate: '',
  isWarning: 1,
  fineAmount: '',
  paymentType: '',
  payFineBank: '',
}

export const unsigned = { litigantSign: '', litigantTime: '', examineStatus: sealStates.none, seal: '' }

/** The authorities to which a party can appeal against the unit's decisions, and within how many days. */
export const remediesOf = (unitId: string): Remedies => ({
  reconsiderDeadlineDays: '60',
  reconsiderationUnitOne: lawParam(unitId, 'reconsider_govt'),
  litigationUnit: fullCourtName(lawParam(unitId, 'lawsuit_unit')),
})

export const newCaseFields = (unitId: string, createTime: string) => ({
  ...undecidedPenalty,
  ...unsigned,
  unitId,
  createTime,
  updateTime: createTime,
  updateById: '',
  page: FIRST_STEP,
  makeTime: paddedDayText(createTime),
  officeName: lawParam(unitId, 'office_name'),
  lawArea: lawParam(unitId, 'district_abbr'),
  lawUnit: lawParam(unitId, 'office_abbr'),
  year: createTime.slice(0, 4),
  no: '',
  lawEhaviorId: '',
  lawEhaviorName: '',
  // "1" would say that the decision also quotes the clauses that it names.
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

type CaseHead = Pick<SimpleCase, 'id' | 'createTime' | 'simpleObjectVO'>

/** The fields of a sample that is decided, and signed by its party. */
function decidedFields({ id, createTime, simpleObjectVO: party }: CaseHead, act: SampleAct) {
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
    paymentType: fined ? PAID_ON_THE_SPOT : '',
    illegalDesc: `${dayText(createTime)}，执法人员检查时发现，${partyName(party)}有${act.name}的行为。`,
    punishLocation: wholeAddress(party.area, partyAddress(party)),
    litigantSign: signatureOf(
      responsiblePerson(party) || partyName(party),
      `party-${party.objectDirectoryId}`,
    ),
    litigantTime: createTime,
  }
}

const actFields = (act: SampleAct) => ({
  lawTypeCode: act.type,
  lawEhaviorId: act.id,
  lawEhaviorName: act.name,
})

function countyCase({ id, unitId, createTime, party, act, officers }: CountyCase): SimpleCase {
  const head = { id, createTime, simpleObjectVO: party }
  return {
    ...newCaseFields(unitId, createTime),
    ...head,
    ...actFields(act),
    ...decidedFields(head, act),
    createById: '',
    personList: officers,
    // Ids are unique, so no two decisions get the same number.
    no: id,
  }
}

const LAST_YEAR = -1

/**
 * The cases of two units. Every seventh one is of last year, decided and sealed, and has a number. The others are of
 * the last twelve months, undecided, and have no number yet.
 */
export const simpleCaseSamples = () =>
  times(25, (i): SimpleCase => {
    const unitId = i % 3 === 2 ? '102' : '101'
    const officerIds = unitId === '101' ? ['1', '2'] : ['11', '12']
    const act = pick(acts, i * 2 + 1)
    const isOfLastYear = i % 7 === 6
    const timeOfDay = `15:${serial(i % 60, 2)}:00`
    const createTime = isOfLastYear
      ? `${scatteredDay(LAST_YEAR, i, '-')} ${timeOfDay}`
      : scatteredTime(i, timeOfDay)
    const head = {
      id: String(i + 1),
      createTime,
      simpleObjectVO: partyFromObject(pick(objectsLookedAfter(accounts.get(officerIds[0])!), i * 3)),
    }
    return {
      ...newCaseFields(unitId, createTime),
      ...head,
      ...actFields(act),
      createById: officerIds[0],
      personList: officerIds.map(caseOfficerOf),
      ...(isOfLastYear && {
        ...decidedFields(head, act),
        // These few samples differ in unit or law type, so each is the first decision of its series.
        no: '1',
        examineStatus: sealStates.sealed,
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
  const record = simpleCases.get(id)
  if (!record) return undefined
  return {
    gpId: '',
    simpleProcedureId: record.id,
    unitId: record.unitId,
    createById: record.createById,
    createTime: record.createTime,
    officers: record.personList,
    lawTypeCode: record.lawTypeCode,
    party: record.simpleObjectVO,
    acts: record.lawEhaviorName ? [record.lawEhaviorName] : [],
  }
})

/** The short name of a law type, as document numbers have it. */
export const lawTypeShortName = (code: string) => lawTypes.find((type) => type.code === code)?.shortName ?? ''

/** An empty text if the decision has no number yet. */
export const numberOf = ({ lawArea, lawUnit, lawTypeCode, year, no }: SimpleCase) =>
  documentNumberText({
    area: lawArea,
    unit: lawUnit,
    type: lawTypeShortName(lawTypeCode),
    word: '简罚',
    year,
    no,
  })

/** A case has only one party, so the app gets the case's id as the party's. */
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
    lawType: lawTypeShortName(one.lawTypeCode),
    // The word in the decision's number, not the illegal act.
    lawBehaviour: '简罚',
    ...(lawEhaviorId && { lawEhavior: { lawEhaviorId, lawEhaviorName } }),
    // The app takes a case as decided if this isn't empty.
    clauseBasis: one.decided ? one.basisClause || one.violateClause || '-' : '',
    violateClauseList: clauses(VIOLATED),
    basisClauseList: clauses(BASIS),
    discretionList: clauses(DISCRETION),
    companySign: one.seal,
  } satisfies SimpleCaseRecord
}

/**
 * An undecided case is printed with these values, not with the penalty that the form proposes. So its paper names no
 * warning, and on the unit's printed form no box is ticked. The plain paper always names a time limit, though: for an
 * undecided case it says 立即改正.
 */
const nothingTicked = { correctionPeriod: 0, isWarning: 0 }

/** `onForm`: the decision's words are printed into the unit's printed form. */
export function decisionPaper(record: SimpleCase, { onForm = false } = {}) {
  const printed = {
    ...record,
    ...(!record.decided && nothingTicked),
    simpleObjectVO: withWholeAddress(record.simpleObjectVO),
  }
  // `withClauses` adds `discretion`, the text that the paper cites. The case stores only the clauses of which it is
  // made.
  return penaltyDecisionPaper(withClauses(shownCase(printed)), onForm)
}

/** The decision of this case is the unit's printed form. */
export const emptyCase: SimpleCase = {
  ...newCaseFields('', ''),
  id: '',
  createById: '',
  lawTypeCode: '',
  // Neither a person nor a unit, so the printed form says "你（单位）".
  simpleObjectVO: { ...noParty, enterpriseNature: 0 },
  personList: [],
  // Empty lines for the facts.
  illegalDesc: '\n\n',
  reconsiderDeadlineDays: '',
}

/**
 * Saves a change of signature or seal, together with the decision's words. If the decision bears a signature or the
 * seal already, the stored words stay as they are (`paperAtSigning`).
 */
export function saveSigning(record: SimpleCase, change: Partial<SimpleCase>) {
  const changedRecord = { ...record, ...change }
  const paperBefore = decisionPaper(record)
  const paperAfter = decisionPaper(changedRecord)
  const words = paperAtSigning(paperBefore, record.words, paperAfter)
  return simpleCases.save({ ...changedRecord, words })
}

/**
 * The fine on the spot with that id, and what all kinds of cases have in common (`caseInfo`). Ends the operation if the
 * officer is of another unit.
 */
export function requireSimpleCase(id: string | undefined, user: Account) {
  const caseInfo = requireCaseInfo({ simpleProcedureId: id }, user)
  return { caseInfo, simpleCase: simpleCases.get(caseInfo.simpleProcedureId)! }
}

export const today = () => now().slice(0, 10)
