import type { Department } from '@/api/orgPeople'
import type { ChosenPerson } from './useChosenPeople'

/** The tick of a row. A group is ticked `partly` if some of its entries are chosen. */
export type Mark = 'none' | 'partly' | 'ticked'

export function markOf(chosen: number, total: number): Mark {
  if (!chosen) return 'none'
  return chosen === total ? 'ticked' : 'partly'
}

/** A test for people: do they belong to this unit or department, or to one below it? */
export const isInOffice =
  (officeId: string) =>
  ({ parentIds = '' }: ChosenPerson) =>
    parentIds.split(',').includes(officeId)

/** The tick of "全选" for the departments and people of one level. Departments without people don't count. */
export function levelMark(departments: Department[], people: ChosenPerson[], chosen: ChosenPerson[]): Mark {
  const marks = [
    ...departments
      .filter((one) => one.peopleCount)
      .map(({ id, peopleCount }) => markOf(chosen.filter(isInOffice(id)).length, peopleCount)),
    ...people.map(({ id }) => markOf(chosen.some((one) => one.id === id) ? 1 : 0, 1)),
  ]
  if (marks.every((mark) => mark === 'none')) return 'none'
  return marks.every((mark) => mark === 'ticked') ? 'ticked' : 'partly'
}
