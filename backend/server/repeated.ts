import { collection } from './collection'
import { runningWrites, transaction, type Writes } from './transaction'

/** A request that was done, with its answer. */
interface DoneRequest {
  /** `who`, the path of the operation, and the number that the app gave the request. */
  id: string
  /** The id of the officer who sent it. Without a login it is the device code of his phone. */
  who: string
  /** When it was done, in milliseconds. */
  at: number
  /** The records that it wrote, each as "collection id". */
  wrote: string[]
  /** Missing in records from older versions of this back end. */
  mayBeRepeated?: boolean
  answer: unknown
}

const doneRequests = collection<DoneRequest>('doneRequests', () => [])
/**
 * In milliseconds. A request that comes again later than this is done again. An officer may be without a network for a
 * day.
 */
const REMEMBERED_FOR = 24 * 60 * 60_000
/** Of more requests by one officer, only the latest are remembered. */
const MOST_OF_OFFICER = 500

/** Requests that are still being answered, by their ids. */
const unfinished = new Map<string, Promise<unknown>>()

function remember(id: string, who: string, answer: unknown, { records, mayBeRepeated }: Writes) {
  // The token of a login isn't stored. Whoever signs in again gets a new login.
  if (typeof answer === 'object' && answer && 'token' in answer) return
  const earlier = doneRequests.where('who', who)
  if (earlier.length >= MOST_OF_OFFICER) doneRequests.remove([earlier[0].id])
  doneRequests.save({ id, who, at: Date.now(), wrote: [...records], mayBeRepeated, answer })
}

/**
 * Forgets earlier requests that wrote one of these records too: when they come again, they are done again.
 * - All that `who` has sent: he has changed the record since. If he now saves his earlier words again, they may come with
 *   the earlier number, and have to be stored once more.
 * - Those of colleagues that may be repeated: a colleague who sends one again wants it to replace what `who` wrote. Other
 *   requests of colleagues would create a second record, or find nothing to remove.
 */
function forgetEarlier(who: string, records: Set<string>) {
  if (!records.size) return
  for (const request of doneRequests.all()) {
    const wroteSame = request.wrote.some((record) => records.has(record))
    if (wroteSame && (request.who === who || request.mayBeRepeated)) doneRequests.remove([request.id])
  }
}

/** Forgets the requests that wrote this record, named as "collection id": when they come again, they are done again. */
export function forgetRequestsAbout(record: string) {
  const requests = doneRequests.filter(({ wrote }) => wrote.includes(record))
  doneRequests.remove(requests.map(({ id }) => id))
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

  const writes: Writes = {
    records: new Set(),
    sideEffects: new Set(),
    removed: new Set(),
    mayBeRepeated: true,
  }
  function finish(result: unknown) {
    if (!id) {
      // Most requests without a number only read. What they store, such as the file of a paper, is no change by the
      // officer. But some delete a record, and what he then creates again is a new one.
      forgetEarlier(who, writes.removed)
      return result
    }
    forgetEarlier(who, new Set([...writes.records, ...writes.sideEffects]))
    if (writes.records.size) remember(id, who, result, writes)
    return result
  }
  const answer = transaction(() => {
    const result = runningWrites.run(writes, work)
    if (!(result instanceof Promise)) return finish(result)
    // If this transaction can't be written, `doOnce` throws, and nobody awaits `result`. Without this handler, a later
    // error of `result` would end the process.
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
