import { TIMEOUT } from '@/utils/appConfig'

/** Asks a service that the build's settings name, which learns nothing of the officer's login. */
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
