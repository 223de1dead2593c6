import { documentApi } from './documentApi'
import type { CaseReference, LawPerson } from './investigation'

/** What every record has that is written on site. */
export interface RecordOnSite extends CaseReference {
  id: string
  /** 1 inspection or sealing, 2 survey or seizure. */
  type: number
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
  litigantName: string
  litigantSex: string
  litigantIdcard: string
  litigantMobile: string
  litigantWorkUnit: string
  litigantJob: string
  litigantAddress: string
  status: number
  litigantSign?: string
  /** "yes": the party has confirmed the text by a tick. */
  verify?: string
  litigantSignDate?: string
  witnessSign?: string
  witnessSignDate?: string
}

/** What was found at an inspection or a survey. */
export interface SiteRecord extends RecordOnSite {
  siteRecord: string
  /** 1 handed to the party to check, 2 read out. */
  confirmWay?: number
}

export const proofSiterecordApi = documentApi<SiteRecord>('siteRecord')
