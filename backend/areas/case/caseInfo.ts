import type { CaseParty, CaseReference, LawPerson } from '@/api/case/investigation'
import { refuse } from '../../server/answer'
import type { Collection } from '../../server/collection'
import { requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'

/** What a case of either procedure is to its documents and products. */
export interface CaseInfo extends Required<Pick<CaseReference, 'gpId' | 'simpleProcedureId'>> {
  unitId: string
  createById: string
  createTime: string
  officers: LawPerson[]
  lawTypeCode: string
  /** As its officers call it, once they have. */
  caseName?: string
  party: CaseParty
  /** The names of what the party is suspected of. */
  acts: string[]
}

type Finder = (id: string) => CaseInfo | undefined

const finders: Partial<Record<'gpId' | 'simpleProcedureId', Finder>> = {}

/** Each procedure tells how its cases are found. */
export function addCaseFinder(reference: 'gpId' | 'simpleProcedureId', find: Finder) {
  finders[reference] = find
}

export const findCaseInfo = ({ gpId, simpleProcedureId }: CaseReference) =>
  gpId ? finders.gpId?.(gpId) : finders.simpleProcedureId?.(simpleProcedureId ?? '')

/** The case that a record names, if it is one of the officer's unit; ends the operation otherwise. */
export function readCaseInfo(reference: CaseReference, user: Account): CaseInfo {
  if (!reference.gpId && !reference.simpleProcedureId) refuse('请先打开案件')
  return requireSameUnit(findCaseInfo(reference), user, '案件不存在')
}

export const recordsOfCase = <T extends CaseReference>(
  records: Pick<Collection<T>, 'where'>,
  { gpId, simpleProcedureId }: CaseInfo,
): T[] => (gpId ? records.where('gpId', gpId) : records.where('simpleProcedureId', simpleProcedureId))
