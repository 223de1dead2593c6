import { get } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { LawPerson } from './investigation'

/** How electronic data were taken as evidence. */
export interface ElectronicRecord {
  id: string
  gpId: string
  officeName: string
  /** YYYY-MM-DD HH:mm */
  startTime: string
  endTime: string
  place: string
  /** Whose data they are. */
  litigantName: string
  extractUser?: LawPerson
  lawUserDTOList: LawPerson[]
  mediumAndState: string
  methodAndProcess: string
  dataContent: string
  checkValue: string
  /** Back ends expect 2 with every save. */
  status: number
  litigantSign?: string
  litigantSignDate?: string
  witnessSign?: string
  witnessSignDate?: string
}

export const proofElectronicRecordApi = {
  ...documentApi<ElectronicRecord>('electronicRecord'),
  /** The first values of a new record, from its case. */
  defaultValue: get<{ gpId: string }, Partial<ElectronicRecord>>(
    LAW_PATH + '/app/general/proof/gpProofElectronicRecord/defaultValue',
  ),
}
