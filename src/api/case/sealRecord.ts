import { get } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { RecordOnSite } from './siteRecord'

/** How a sealing or a seizure went. */
export interface SealRecord extends RecordOnSite {
  /** The long text that describes it. */
  sealRecord: string
}

export const proofSealRecordApi = {
  ...documentApi<SealRecord>('sealRecord'),
  /**
   * Proposes a text for the record with this `id`. `num` counts from 1 how often the officer has asked: each time he gets
   * the next one of a few.
   */
  defaultRecord: get<{ gpId: string; num: number; id?: string }, string>(
    LAW_PATH + '/app/general/proof/gpProofSealRecord/defaultRecord',
  ),
}
