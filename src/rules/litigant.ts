/** The person in whose presence a record is written. */
export interface Litigant {
  litigantName: string
  litigantSex: string
  litigantIdcard: string
  litigantMobile: string
  litigantWorkUnit: string
  litigantJob: string
  litigantAddress: string
}

type Details = Omit<Litigant, 'litigantName'>

const nothing: Details = {
  litigantSex: '',
  litigantIdcard: '',
  litigantMobile: '',
  litigantWorkUnit: '',
  litigantJob: '',
  litigantAddress: '',
}
const details = Object.keys(nothing) as (keyof Details)[]

export const litigantFields = ['litigantName', ...details] as const

const detailsOf = (one: Partial<Litigant>) =>
  Object.fromEntries(details.map((field) => [field, one[field] ?? ''])) as unknown as Details

/**
 * Where only the name is typed: what else is known belongs to the person of that name, and a paper must not say
 * it of another one. It comes back with the name.
 */
export function detailsByName() {
  const known = new Map<string, Details>()
  return (next: Partial<Litigant>, before: Partial<Litigant>): Partial<Litigant> => {
    const { litigantName: name = '' } = next
    const { litigantName: former = name } = before
    if (name === former || details.some((field) => next[field] !== before[field])) return {}
    if (!known.has(former)) known.set(former, detailsOf(before))
    return known.get(name) ?? nothing
  }
}
