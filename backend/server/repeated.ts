import { collection } from './collection'
import { hasWritten, transaction } from './transaction'

/** What was done for a request, by whom and under which number. */
interface Done {
  id: string
  at: number
  answer: unknown
}

const done = collection<Done>('doneRequests', () => [])
const DAY = 24 * 60 * 60_000

/** Requests that are still being answered. */
const running = new Map<string, Promise<unknown>>()

function keep(id: string, answer: unknown) {
  // Who signs in again gets a new login; this one's token is nobody else's business.
  if (typeof answer === 'object' && answer && 'token' in answer) return
  // The oldest stands first, and one goes as one comes.
  const oldest = done.find(() => true)
  if (oldest && oldest.at < Date.now() - DAY) done.remove([oldest.id])
  done.save({ id, at: Date.now(), answer })
}

/**
 * Does the work of a request in one transaction. If its answer was lost, the request comes again with the
 * same number, and is answered from what was done the first time.
 */
export function doOnce(id: string | undefined, work: () => unknown): unknown {
  if (!id) return transaction(work)
  const known = done.get(id)
  if (known) return known.answer
  if (running.has(id)) return running.get(id)
  const answer = transaction(() => {
    const given = work()
    if (!(given instanceof Promise) && hasWritten()) keep(id, given)
    return given
  })
  if (!(answer instanceof Promise)) return answer
  const kept = answer.then((given: unknown) => {
    keep(id, given)
    return given
  })
  running.set(id, kept)
  const over = () => running.delete(id)
  kept.then(over, over)
  return kept
}
