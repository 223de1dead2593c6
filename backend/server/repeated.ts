import { collection } from './collection'
import { changedRecords, transaction } from './transaction'

/** What was done for a request. */
interface Done {
  /** Its number. */
  id: string
  who: string
  at: number
  /** The records that it changed. */
  wrote: string[]
  answer: unknown
}

const done = collection<Done>('doneRequests', () => [])
const HOUR = 60 * 60_000
const MOST = 50

/** Requests that are still being answered. */
const running = new Map<string, Promise<unknown>>()

function keep(id: string, who: string, answer: unknown, wrote: string[]) {
  // Who signs in again gets a new login; this one's token is nobody else's business.
  if (typeof answer === 'object' && answer && 'token' in answer) return
  const earlier = done.where('who', who)
  if (earlier.length >= MOST) done.remove([earlier[0].id])
  done.save({ id, who, at: Date.now(), wrote, answer })
}

/** Whoever changes a record again knows what was done: the same request after that is meant. */
function forget(who: string, changed: Set<string>) {
  for (const one of done.where('who', who))
    if (one.wrote.some((record) => changed.has(record))) done.remove([one.id])
}

/**
 * Does the work of a request in one transaction. If its answer was lost, the request comes again with the
 * same number, and is answered from what was done the first time.
 */
export function doOnce(who: string, number: string | undefined, work: () => unknown): unknown {
  const id = number && `${who} ${number}`
  const known = id ? done.get(id) : undefined
  if (known && known.at > Date.now() - HOUR) return known.answer
  if (id && running.has(id)) return running.get(id)

  const changed = new Set<string>()
  function finish(given: unknown) {
    forget(who, changed)
    if (id && changed.size) keep(id, who, given, [...changed])
    return given
  }
  const answer = transaction(() => {
    const given = changedRecords.run(changed, work)
    if (!(given instanceof Promise)) return finish(given)
    // Should the transaction itself fail, nobody waits for the answer any more.
    given.catch(() => {})
    return given
  })
  if (!(answer instanceof Promise)) return answer
  const finished = answer.then((given: unknown) => transaction(() => finish(given)))
  if (id) {
    running.set(id, finished)
    const over = () => running.delete(id)
    finished.then(over, over)
  }
  return finished
}
