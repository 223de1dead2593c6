import { baseUrl, joinUrl } from './appConfig'

const ANSWER = 'stand-ins'
const PATIENCE = 5000

/**
 * Whether the local back end answers, and takes what stands in for carrier and WeChat. Others may answer
 * anything at that address.
 */
export async function hasStandIns(): Promise<boolean> {
  try {
    const response = await fetch(joinUrl(baseUrl, ANSWER), { signal: AbortSignal.timeout(PATIENCE) })
    return (await response.text()) === ANSWER
  } catch {
    return false
  }
}
