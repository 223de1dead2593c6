import { post } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { CaseProduct } from '../product'
import type { WrittenRecord } from './writtenRecord'

/** The fields of both records that are written on site: of an inspection, and of a sealing. */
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
  /**
   * Adds a product that was found on site to the case of the record. The request also names that case: by `gpId`, or a
   * fine on the spot by `onsitePunishId`.
   */
  saveProduct: post<Partial<CaseProduct> & { gpProofSiterecordId: string; onsitePunishId?: string }, void>(
    RECORD + 'saveProduct',
  ),
  saveLitigantName: post<{ id: string; litigantName: string }, void>(RECORD + 'saveLitigantName'),
}
