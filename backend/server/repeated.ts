import { collection } from './collection'
import { changedRecords, transaction } from './transaction'

/** A request that was done, with its answer. */
interface DoneRequest {
  /** `who`, the path of the operation, and the number that the app gave the request. */
  id: string
  /** The id of the officer who sent it. Without a login it is the device code of his phone. */
  who: string
  /** When it was done, in milliseconds. */
  at: number
  /** The records that it changed, as `changedRecords` names them. */
  wrote: string[]
  answer: unknown
}

const doneRequests = collection<DoneRequest>('doneRequests', () => [])
/**
 * In milliseconds. A request that comes again later than this is done again. The time is short, because a colleague may
 * change the record meanwhile. If the officer then sends his own text again, to replace the colleague's, he gets the
 * remembered answer, and the colleague's text stays.
 */
const REMEMBERED_FOR = 60 * 60_000
/** Of more requests by one officer, only the latest are remembered. */
const MOST_OF_OFFICER = 50

/** Requests that are still being answered, by their ids. */
const unfinished = new Map<string, Promise<unknown>>()

function remember(id: string, who: string, answer: unknown, wrote: string[]) {
  // The token of a login isn't stored. Whoever signs in again gets a new login.
  if (typeof answer === 'object' && answer && 'token' in answer) return
  const earlier = doneRequests.where('who', who)
  if (earlier.length >= MOST_OF_OFFICER) doneRequests.remove([earlier[0].id])
  doneRequests.save({ id, who, at: Date.now(), wrote, answer })
}

/**
 * Forgets the officer's earlier requests that changed one of these records too. Since he goes on with the record, he
 * knows that they were done. If he now sends the same again, he wants it to be done again.
 */
function forgetEarlier(who: string, changed: Set<string>) {
  for (const request of doneRequests.where('who', who))
    if (request.wrote.some((record) => changed.has(record))) doneRequests.remove([request.id])
}

/**
 * Does the work of a request, up to its first `await` in one transaction, and answers its result. If the answer is lost,
 * the app sends the request again with the same number: then the first answer is given again, and nothing is done.
 */
export function doOnce(who: string, numberWithPath: string | undefined, work: () => unknown): unknown {
  const id = numberWithPath && `${who} ${numberWithPath}`
  const done = id ? doneRequests.get(id) : undefined
  if (done && done.at > Date.now() - REMEMBERED_FOR) return done.answer
  if (id && unfinished.has(id)) return unfinished.get(id)

  const changed = new Set<string>()
  function finish(result: unknown) {
    forgetEarlier(who, changed)
    if (id && changed.size) remember(id, who, result, [...changed])
    return result
  }
  const answer = transaction(() => {
    const result = changedRecords.run(changed, work)
    if (!(result instanceof Promise)) return finish(result)
    // If writing this transaction fails, nobody awaits the result any more. Its own error must not end the process
    // then.
    result.catch(() => {})
    return result
  })
  if (!(answer instanceof Promise)) return answer
  // The transaction above has ended before the work has, so that the result is stored in another one.
  const finished = answer.then((result: unknown) => transaction(() => finish(result)))
  if (id) {
    unfinished.set(id, finished)
    const removeFromUnfinished = () => unfinished.delete(id)
    finished.then(removeFromUnfinished, removeFromUnfinished)
  }
  return finished
}
