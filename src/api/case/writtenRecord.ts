import type { Litigant } from '@/rules/litigant'
import type { CaseReference, LawPerson } from './investigation'

/** A record that officers write in the presence of a person, who signs it. */
export interface WrittenRecord extends CaseReference, Litigant {
  id: string
  /** YYYY-MM-DD HH:mm */
  startTime: string
  /** Empty while the talk or the inspection goes on. */
  endTime: string
  place: string
  /** The organ in the record's head. */
  lawUnit: string
  /** Full name of the organ that imposes penalties. */
  officeName: string
  lawUserDTOList: LawPerson[]
  noteUser?: LawPerson
  /** Every save sends 2. */
  status: number
  litigantSign?: string
  /** "yes": the text was confirmed by a tick. */
  verify?: string
}
