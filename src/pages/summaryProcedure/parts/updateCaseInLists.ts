import type { SimpleCaseRow } from '@/api/case/simple'
import type { LawPerson } from '@/api/case/investigation'
import { changed } from '@/services/changes'

/** Shows a changed case in the lists that are open, without loading them again. */
export function updateCaseInLists({
  id,
  caseNo,
  simpleObjectVO,
  personList,
}: Pick<SimpleCaseRow, 'id' | 'caseNo' | 'simpleObjectVO'> & { personList: LawPerson[] }) {
  const personStr = personList.map((officer) => officer.userName).join(',')
  changed('simpleCase', id, { caseNo, simpleObjectVO, personStr })
}
