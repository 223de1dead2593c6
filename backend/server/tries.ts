import { refuse } from './answer'
import { collection } from './collection'
import { commitSoFar } from './transaction'

interface Tries {
  /** What was tried, and for whom. */
  id: string
  /** When it was tried, in milliseconds. */
  at: number[]
}
const tries = collection<Tries>('tries', () => [])

/**
 * Limits how often something may be tried for one mobile number or account, whoever tries it: `most` times within so
 * many milliseconds.
 */
export function limitTries(what: string, most: number, within: number) {
  const idOf = (whose: string) => `${what} ${whose}`
  return {
    /**
     * Counts a try, or refuses it if there were too many. It has to come first in an operation: it also stores all
     * changes that were made before it, even if the operation is refused later.
     */
    countOrRefuse(whose: string) {
      const allTimes = tries.get(idOf(whose))?.at ?? []
      const recent = allTimes.filter((time) => time > Date.now() - within)
      if (recent.length >= most) refuse('尝试次数过多，请稍后再试', 'A0200')
      tries.save({ id: idOf(whose), at: [...recent, Date.now()] })
      commitSoFar()
    },
    /** Forgets the tries after one has succeeded. */
    forget: (whose: string) => void tries.remove([idOf(whose)]),
  }
}
