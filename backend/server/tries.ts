import { refuse } from './answer'
import { collection } from './collection'
import { commitSoFar } from './transaction'

const tries = collection<{ id: string; at: number[] }>('tries', () => [])

/** How often something may be tried for one number or login name, whoever tries it, within that time. */
export function limitTries(what: string, most: number, within: number) {
  const idOf = (whose: string) => `${what} ${whose}`
  return {
    /** Comes first in an operation: what is counted stays counted, whatever becomes of the rest. */
    count(whose: string) {
      const recent = (tries.get(idOf(whose))?.at ?? []).filter((at) => at > Date.now() - within)
      if (recent.length >= most) refuse('尝试次数过多，请稍后再试', 'A0200')
      tries.save({ id: idOf(whose), at: [...recent, Date.now()] })
      commitSoFar()
    },
    /** It succeeded: the tries before it were slips. */
    forget: (whose: string) => void tries.remove([idOf(whose)]),
  }
}
