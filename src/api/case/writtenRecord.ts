import type { Litigant } from '@/rules/litigant'
import type { CaseReference, LawPerson } from './investigation'

/** What officers write down in the presence of a person, who signs it. */
export interface WrittenRecord extends CaseReference, Litigant {
  id: string
  /** YYYY-MM-DD HH:mm */
  startTime: string
  /** Empty while it goes on. */
  endTime: string
  place: string
  /** The organ in the record's head. */
  lawUnit: string
  /** Full name of the organ that imposes penalties. */
  officeName: string
  lawUserDTOList: LawPerson[]
  noteUser?: LawPerson
  status: number
  litigantSign?: string
  /** "yes": the text was confirmed by a tick. */
  verify?: string
}
