import { baseUrl, joinUrl } from './appConfig'

/** The path of the question, and also the whole answer. */
const STAND_INS = 'stand-ins'
/** In milliseconds. */
const LONGEST_WAIT = 5000

/**
 * Whether the back end itself plays the carrier and WeChat. Only the local one does, and only while no other machine can
 * reach it. Its exact answer counts, since other back ends may answer anything at this address.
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
