import { numberApi, type NumberQuery } from '@/api/case/sealDecision'
import { noCheck } from '@/rules/caseNumber'
import { answer, refuse } from '../../server/answer'
import { now } from '../../server/now'
import { requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { lawParam } from '../common'
import { lawTypeNames } from '../lawType'
import { giveBackNumber, isNumberTaken, proposeNumber, takeNumber, type Series } from '../numbers'
import { NUMBERS_PROPOSED, NUMBERS_TYPED, units } from '../units'
import type { CaseInfo } from './caseInfo'

/** Numbers of documents that decide over something: counted by kind, law type, mark and year. */
type Numbered = Pick<NumberQuery, 'writCode' | 'enforceLawType' | 'behaviorIlk' | 'year'>

const seriesOf = ({ writCode, enforceLawType, behaviorIlk, year }: Numbered, unitId: string): Series => ({
  unitId,
  kind: writCode,
  mark: enforceLawType + behaviorIlk,
  year,
})

const modeOf = ({ unitId }: Account) => units.get(unitId)!.caseConfig

/** The next free number, kept for this officer; none where they are typed by hand. */
export const proposeDocumentNumber = (numbered: Numbered, user: Account) =>
  modeOf(user) === NUMBERS_PROPOSED ? String(proposeNumber(seriesOf(numbered, user.unitId), user)) : ''

/** What a new number begins with. */
export const numberParts = ({ unitId, lawTypeCode }: CaseInfo) => ({
  area: lawParam(unitId, 'district_abbr'),
  unit: lawParam(unitId, 'office_abbr'),
  type: lawTypeNames(lawTypeCode),
  year: now().slice(0, 4),
})

/** The document is saved, and has its number from now on. */
export function takeDocumentNumber(
  numbered: Numbered & { no: string },
  recordId: string,
  user: Account,
  refusal: [message: string, code: string],
) {
  const { show, showMsg } = noCheck(numbered.no, modeOf(user) === NUMBERS_TYPED)
  if (show) refuse(showMsg)
  const numbers = numbered.no.split('-').map(Number)
  const range: [number, number] = [Math.min(...numbers), Math.max(...numbers)]
  takeNumber(seriesOf(numbered, user.unitId), range, recordId, user, refusal)
}

function named(params: NumberQuery, user: Account): [Series, number] {
  requireSameUnit({ unitId: params.officeId }, user)
  return [seriesOf(params, user.unitId), Number(params.no)]
}

answer(numberApi.backNo, ({ params, user }) => giveBackNumber(...named(params, user), user))
answer(numberApi.useNo, ({ params, user }) => {
  if (!isNumberTaken(...named(params, user))) refuse('用号失败')
})
