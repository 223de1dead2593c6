import { testAnswer } from './answers'
import { deviceInfo, isPhone } from './device'

/**
 * The id under which the push service reaches this phone; undefined without such a service, as in the
 * phone app until one is chosen. In a browser the local back end takes its place and knows the device.
 */
export async function pushClientId(): Promise<string | undefined> {
  return testAnswer('pushClientId') ?? (isPhone ? undefined : (await deviceInfo()).deviceId)
}
