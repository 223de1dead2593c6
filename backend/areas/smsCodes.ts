import { collection } from '../server/collection'

export interface SmsCode {
  id: string
  mobile: string
  serviceType: string
  code: string
  sentAt: number
  tries: number
  checkedAt?: number
}

const MINUTE = 60_000

export const smsCodes = collection<SmsCode>('smsCodes', () => [])

/** Whether that number proved itself a short while ago; it counts once. */
export function takeCheckedCode(mobile: string, serviceType: string) {
  const code = smsCodes.find((one) => one.mobile === mobile && one.serviceType === serviceType)
  if (!code?.checkedAt || Date.now() - code.checkedAt > 10 * MINUTE) return false
  smsCodes.remove(code.id)
  return true
}
