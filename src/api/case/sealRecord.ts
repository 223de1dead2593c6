import { get } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { RecordOnSite } from './siteRecord'

/** How a sealing or a seizure went. */
export interface SealRecord extends RecordOnSite {
  sealRecord: string
}

export const proofSealRecordApi = {
  ...documentApi<SealRecord>('sealRecord'),
  /** Proposes a text, another one for each `num`. */
  defaultRecord: get<{ gpId: string; num: number }, string>(
    LAW_PATH + '/app/general/proof/gpProofSealRecord/defaultRecord',
  ),
}
