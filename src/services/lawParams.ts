import { commonApi } from '@/api/common'
import { ok } from '@/api/operation'
import { currentUser } from './session'

/** What the officer's unit writes into each of its documents, so that the next one begins with it. */
export async function lawParam(paramCode: string) {
  const reply = await commonApi.getParam({ paramCode })
  return ok(reply) ? reply.data : ''
}

/** Undefined when there is nothing to keep. */
export function rememberLawParam(paramCode: string, paramValue: string | undefined) {
  const officeId = currentUser()?.companyDTO.id
  return paramValue && officeId ? commonApi.saveForGp({ paramCode, paramValue, officeId }) : undefined
}
