import { baseUrl, joinUrl } from './appConfig'

/** The path at which the back end is asked. Its whole answer is this same word. */
const STAND_INS = 'stand-ins'
/** In milliseconds. */
const LONGEST_WAIT = 5000

/**
 * Whether the back end takes the place of WeChat and of the phone carrier, who confirms an officer's number when he
 * signs in. Only the local back end does, and only while no other machine can reach it. Other back ends may answer
 * anything at this address, so that only the exact word counts.
 */
export async function hasStandIns(): Promise<boolean> {
  try {
    const signal = AbortSignal.timeout(LONGEST_WAIT)
    const response = await fetch(joinUrl(baseUrl, STAND_INS), { signal })
    return (await response.text()) === STAND_INS
  } catch {
    return false
  }
}
