import { baseUrl, joinUrl } from './appConfig'

const ANSWER = 'stand-ins'
/** In milliseconds. */
const LONGEST_WAIT = 5000

/**
 * Whether the back end is the local one, which also plays the carrier and WeChat. Only its exact answer counts,
 * since other back ends may answer anything at this address.
 */
export async function hasStandIns(): Promise<boolean> {
  try {
    const response = await fetch(joinUrl(baseUrl, ANSWER), { signal: AbortSignal.timeout(LONGEST_WAIT) })
    return (await response.text()) === ANSWER
  } catch {
    return false
  }
}
