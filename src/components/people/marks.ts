import type { Department } from '@/api/orgPeople'
import type { ChosenPerson } from './useChosenPeople'

/** How much of something is chosen. */
export type Mark = 'none' | 'some' | 'all'

export function markOf(chosen: number, total: number): Mark {
  if (!chosen) return 'none'
  return chosen === total ? 'all' : 'some'
}

export const isInOffice =
  (officeId: string) =>
  ({ parentIds = '' }: ChosenPerson) =>
    parentIds.split(',').includes(officeId)

/** What "全选" shows over a level; departments without people have no say in it. */
export function levelMark(departments: Department[], people: ChosenPerson[], chosen: ChosenPerson[]): Mark {
  const marks = [
    ...departments
      .filter((one) => one.peopleCount)
      .map(({ id, peopleCount }) => markOf(chosen.filter(isInOffice(id)).length, peopleCount)),
    ...people.map(({ id }) => markOf(chosen.some((one) => one.id === id) ? 1 : 0, 1)),
  ]
  if (marks.every((mark) => mark === 'none')) return 'none'
  return marks.every((mark) => mark === 'all') ? 'all' : 'some'
}
