import { testAnswer } from './answers'
import { deviceInfo, isPhone } from './device'

/**
 * The id under which a push service reaches this phone. The phone app uses no push service yet, so it has no such id.
 * In a browser it is the device id. The local back end stores this id, but sends no push messages.
 */
export async function pushClientId(): Promise<string | undefined> {
  const preset = testAnswer('pushClientId')
  if (preset !== undefined) return preset
  if (isPhone) return undefined
  const { deviceId } = await deviceInfo()
  return deviceId
}
