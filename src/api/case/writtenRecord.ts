import type { Litigant } from '@/rules/litigant'
import type { CaseReference, LawPerson } from './investigation'

/** A record that officers write in the presence of a person, who signs it. */
export interface WrittenRecord extends CaseReference, Litigant {
  id: string
  /** YYYY-MM-DD HH:mm */
  startTime: string
  /** Empty until an officer fills it in, or somebody signs on the day of the start. */
  endTime: string
  place: string
  /** The organ that asks or inspects. The head of the paper has `officeName`. */
  lawUnit: string
  /** Full name of the organ that imposes penalties. */
  officeName: string
  lawUserDTOList: LawPerson[]
  noteUser?: LawPerson
  /** Back ends expect 2 with every save. */
  status: number
  /** The address of the picture of the person's signature. */
  litigantSign?: string
  /** "yes": the person has confirmed the text by a tick. */
  verify?: string
}
