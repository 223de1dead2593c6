import { testAnswer } from './answers'
import { deviceInfo, isPhone } from './device'

/**
 * The id under which a push service reaches this phone; undefined without such a service, as in the phone app until one
 * is chosen. In a browser the local back end takes the place of the service, and knows browsers by their device id.
 */
export async function pushClientId(): Promise<string | undefined> {
  const preset = testAnswer('pushClientId')
  if (preset !== undefined) return preset
  if (isPhone) return undefined
  const { deviceId } = await deviceInfo()
  return deviceId
}
