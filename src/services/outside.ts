import { TIMEOUT } from '@/utils/appConfig'

/**
 * Sends a question to a service that isn't part of the back end. The build's settings name its address. The
 * officer's login isn't sent. Undefined if the service fails.
 */
export async function askOutside<A>(address: string, question: object): Promise<Partial<A> | undefined> {
  try {
    const response = await fetch(address, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(question),
      signal: AbortSignal.timeout(TIMEOUT),
    })
    return response.ok ? ((await response.json()) as Partial<A>) : undefined
  } catch {
    return undefined
  }
}
