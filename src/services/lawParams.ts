import { commonApi } from '@/api/common'
import { ok } from '@/api/operation'
import { currentUser } from './session'

/** A text that the officer's unit writes into its documents. New documents begin with it. */
export async function lawParam(paramCode: string) {
  const reply = await commonApi.getParam({ paramCode })
  return ok(reply) ? reply.data : ''
}

/** Stores a text with which the unit's next new documents begin. Does nothing and returns undefined if it is empty. */
export function rememberLawParam(paramCode: string, paramValue: string | undefined) {
  const officeId = currentUser()?.companyDTO.id
  if (!paramValue || !officeId) return undefined
  return commonApi.saveForGp({ paramCode, paramValue, officeId })
}
