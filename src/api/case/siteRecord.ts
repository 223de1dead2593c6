import { post } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { CaseProduct } from '../product'
import type { WrittenRecord } from './writtenRecord'

/** What every record has that is written on site. */
export interface RecordOnSite extends WrittenRecord {
  /** 1 inspection or sealing, 2 survey or seizure. */
  type: number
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

const RECORD = LAW_PATH + '/app/general/proof/gpProofSiterecord/'

export const proofSiterecordApi = {
  ...documentApi<SiteRecord>('siteRecord'),
  /** A product that was found there; the record's case keeps it, which one of both ids names. */
  saveProduct: post<Partial<CaseProduct> & { gpProofSiterecordId: string; onsitePunishId?: string }, void>(
    RECORD + 'saveProduct',
  ),
  saveLitigantName: post<{ id: string; litigantName: string }, void>(RECORD + 'saveLitigantName'),
}
