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

export const litigantDetailLabels: Details = {
  litigantSex: '性别',
  litigantIdcard: '身份证号',
  litigantMobile: '联系电话',
  litigantWorkUnit: '工作单位',
  litigantJob: '职务',
  litigantAddress: '住所',
}
const detailFields = Object.keys(litigantDetailLabels) as (keyof Details)[]

export const detailsOf = (litigant: Partial<Litigant>): Details => ({
  litigantSex: litigant.litigantSex ?? '',
  litigantIdcard: litigant.litigantIdcard ?? '',
  litigantMobile: litigant.litigantMobile ?? '',
  litigantWorkUnit: litigant.litigantWorkUnit ?? '',
  litigantJob: litigant.litigantJob ?? '',
  litigantAddress: litigant.litigantAddress ?? '',
})
export const hasDetails = (litigant: Partial<Litigant>) => Object.values(detailsOf(litigant)).some(Boolean)

/**
 * For forms on which only the name is typed. The other details belong to the person of that name: they go when the
 * name changes, so that no paper says them of somebody else, and come back when the name does.
 *
 * The function that this returns is called on each change of the record, and answers the details that follow from it.
 */
export function createDetailsMemory() {
  const detailsOfName = new Map<string, Details>()
  return (next: Partial<Litigant>, before: Partial<Litigant>): Partial<Litigant> => {
    const { litigantName: name = '' } = next
    const { litigantName: nameBefore } = before
    // A new record had no name before it got its first fields, and no details have to go.
    if (nameBefore === undefined || name === nameBefore) return {}
    // Details that changed together with the name, as by a colleague's change, belong to the new name already.
    const bringsDetails = detailFields.some((field) => next[field] !== before[field])
    if (bringsDetails) return {}
    detailsOfName.set(nameBefore, detailsOf(before))
    return detailsOfName.get(name) ?? detailsOf({})
  }
}
