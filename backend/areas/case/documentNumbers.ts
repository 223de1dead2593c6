import { numberApi, type NumberQuery } from '@/api/case/sealDecision'
import { noCheck } from '@/rules/caseNumber'
import { answer, refuse } from '../../server/answer'
import { now } from '../../server/now'
import { requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { lawParam } from '../common'
import { lawTypeNames } from '../lawType'
import { giveBackNumber, isNumberTaken, reserveNumber, takeNumber, type Series } from '../numbers'
import { NUMBERS_PROPOSED, NUMBERS_TYPED, units } from '../units'
import type { CaseInfo } from './caseInfo'

/**
 * The numbers of notices and decisions. A unit counts them anew each year, for each kind of document (`writCode`), law
 * type (`enforceLawType`) and mark of the action (`behaviorIlk`), such as 封 for a sealing.
 */
type NumberSeries = Pick<NumberQuery, 'writCode' | 'enforceLawType' | 'behaviorIlk' | 'year'>

const seriesOf = ({ writCode, enforceLawType, behaviorIlk, year }: NumberSeries, unitId: string): Series => ({
  unitId,
  kind: writCode,
  mark: enforceLawType + behaviorIlk,
  year,
})

/** How the officer's unit numbers its documents: `NUMBERS_PROPOSED` or `NUMBERS_TYPED`. */
const numberingOf = ({ unitId }: Account) => units.get(unitId)!.caseConfig

/** Empty if the officers of the unit type the numbers by hand. */
export const reserveNumberUnlessUnitTypesIt = (series: NumberSeries, user: Account) =>
  numberingOf(user) === NUMBERS_PROPOSED ? String(reserveNumber(seriesOf(series, user.unitId), user)) : ''

/** The parts of a new document's number that follow from its case, the case's unit and the present year. */
export const numberParts = ({ unitId, lawTypeCode }: CaseInfo) => ({
  area: lawParam(unitId, 'district_abbr'),
  unit: lawParam(unitId, 'office_abbr'),
  type: lawTypeNames(lawTypeCode),
  year: now().slice(0, 4),
})

/**
 * Gives a saved document its number. If another document has the number, or it is reserved for a colleague, the
 * operation ends with `refusal`. Officers who type the numbers by hand may write a range such as "3-5".
 */
export function takeDocumentNumber(
  number: NumberSeries & { no: string },
  recordId: string,
  user: Account,
  refusal: [message: string, code: string],
) {
  const mayBeRange = numberingOf(user) === NUMBERS_TYPED
  // The message is empty if the number is well formed.
  const numberFault = noCheck(number.no, mayBeRange).showMsg
  if (numberFault) refuse(numberFault)
  const ends = number.no.split('-').map(Number)
  const range: [first: number, last: number] = [Math.min(...ends), Math.max(...ends)]
  takeNumber(seriesOf(number, user.unitId), range, recordId, user, refusal)
}

/** The series of the number that a request names. Ends the operation if that is a number of another unit. */
function requireOwnSeries(params: NumberQuery, user: Account) {
  requireSameUnit({ unitId: params.officeId }, user)
  return seriesOf(params, user.unitId)
}

/** Frees a number that was only reserved for the officer. */
answer(numberApi.backNo, ({ params, user }) =>
  giveBackNumber(requireOwnSeries(params, user), Number(params.no), user),
)

/** The save of a document has taken its number already, so this only checks that. */
answer(numberApi.useNo, ({ params, user }) => {
  if (!isNumberTaken(requireOwnSeries(params, user), Number(params.no))) refuse('用号失败')
})
