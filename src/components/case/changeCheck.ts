import type { Reply, SignatureSeen } from '@/api/operation'
import { checkInHand } from '@/services/openCheck'
import { changeKnowingly } from '@/services/signedCheck'
import { mayChangeSigned } from './mayChangeSigned'

/** Changes the inspection in hand; the officer is asked if the party has signed it on another phone meanwhile. */
export const changeCheck = <Q extends SignatureSeen, A>(
  change: (params: Q) => Promise<Reply<A>>,
  params: Q,
  checklistId = checkInHand()?.checklistId,
) => changeKnowingly(change, params, checklistId, mayChangeSigned)
