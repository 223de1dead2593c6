import { authApi } from '@/api/auth'
import { ok } from '@/api/operation'
import type { CarrierProof } from '@/platform/carrier'
import { deviceInfo } from '@/platform/device'
import { carrierService } from '@/utils/appConfig'
import { askOutside } from './outside'

/** The officer's phone number as his carrier has confirmed it; undefined if it can't be found out. */
export async function phoneNumberOf({ accessToken: access_token, openid }: CarrierProof) {
  // A build that names no service of the carrier leaves the question to the back end.
  if (!carrierService) {
    const reply = await authApi.phoneLogin({ access_token, openid })
    return ok(reply) ? reply.data.phoneNumber : undefined
  }
  const { appId } = await deviceInfo()
  const answer = await askOutside<{ success: boolean; result: { phoneNumber?: string } }>(carrierService, {
    appId,
    access_token,
    openid,
  })
  return answer?.success ? answer.result?.phoneNumber : undefined
}
