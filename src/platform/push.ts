import { testAnswer } from './answers'
import { deviceInfo, isPhone } from './device'

/**
 * The id under which a push service reaches this phone; undefined without such a service, as in the phone app until one
 * is chosen. In a browser it is the device id. The local back end stores this id, but sends no push messages.
 */
export async function pushClientId(): Promise<string | undefined> {
  const preset = testAnswer('pushClientId')
  if (preset !== undefined) return preset
  if (isPhone) return undefined
  const { deviceId } = await deviceInfo()
  return deviceId
}
