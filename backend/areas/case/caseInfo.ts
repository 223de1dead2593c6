import type { CaseParty, CaseReference, LawPerson } from '@/api/case/investigation'
import { refuse } from '../../server/answer'
import type { Collection } from '../../server/collection'
import { requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'

/** What documents and products need to know of their case, be it an investigation or a fine on the spot. */
export interface CaseInfo extends Required<Pick<CaseReference, 'gpId' | 'simpleProcedureId'>> {
  unitId: string
  createById: string
  createTime: string
  officers: LawPerson[]
  lawTypeCode: string
  /** Empty until its officers have named the case; a fine on the spot has no name. */
  caseName?: string
  party: CaseParty
  /** The names of the unlawful acts of which the party is suspected. */
  acts: string[]
}

type Finder = (id: string) => CaseInfo | undefined

const finders: Partial<Record<'gpId' | 'simpleProcedureId', Finder>> = {}

/** Each procedure adds the function that finds its cases, by the field that names them in a record. */
export function addCaseFinder(reference: 'gpId' | 'simpleProcedureId', find: Finder) {
  finders[reference] = find
}

/** The case that a record names, without regard to who asks. */
export const findCaseInfo = ({ gpId, simpleProcedureId }: CaseReference) =>
  gpId ? finders.gpId?.(gpId) : finders.simpleProcedureId?.(simpleProcedureId ?? '')

/** The case that a record names. Ends the operation if it isn't one of the officer's unit. */
export function requireCaseInfo(reference: CaseReference, user: Account): CaseInfo {
  if (!reference.gpId && !reference.simpleProcedureId) refuse('请先打开案件')
  return requireSameUnit(findCaseInfo(reference) ?? refuse('案件不存在'), user)
}

export const recordsOfCase = <T extends CaseReference>(
  records: Pick<Collection<T>, 'where'>,
  { gpId, simpleProcedureId }: CaseInfo,
): T[] => (gpId ? records.where('gpId', gpId) : records.where('simpleProcedureId', simpleProcedureId))
