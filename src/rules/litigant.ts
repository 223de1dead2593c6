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

/** As an officer knows them. */
export const litigantDetailLabels: Details = {
  litigantSex: '性别',
  litigantIdcard: '身份证号',
  litigantMobile: '联系电话',
  litigantWorkUnit: '工作单位',
  litigantJob: '职务',
  litigantAddress: '住所',
}
const details = Object.keys(litigantDetailLabels) as (keyof Details)[]

const detailsOf = (one: Partial<Litigant>) =>
  Object.fromEntries(details.map((field) => [field, one[field] ?? ''])) as unknown as Details

/**
 * Where only the name is typed: what else is known belongs to the person of that name, and a paper must not say
 * it of another one. It comes back with the name.
 */
export function createDetailsMemory() {
  const known = new Map<string, Details>()
  return (next: Partial<Litigant>, before: Partial<Litigant>): Partial<Litigant> => {
    const { litigantName: name = '' } = next
    const { litigantName: former = name } = before
    if (name === former || details.some((field) => next[field] !== before[field])) return {}
    if (!known.has(former)) known.set(former, detailsOf(before))
    return known.get(name) ?? detailsOf({})
  }
}
