import { collection } from './collection'
import { transaction, writtenRecords } from './transaction'

/** A request that was done, with its answer. */
interface DoneRequest {
  /** `who`, the path of the operation, and the number that the app gave the request. */
  id: string
  /** The id of the officer who sent it. Without a login it is the device code of his phone. */
  who: string
  /** When it was done, in milliseconds. */
  at: number
  /** The records that it wrote, as `writtenRecords` names them. */
  wrote: string[]
  /** It created and removed none of them. Missing in records from older versions of this back end. */
  onlyChanged?: boolean
  answer: unknown
}

const doneRequests = collection<DoneRequest>('doneRequests', () => [])
/**
 * In milliseconds. A request that comes again later than this is done again. An officer may be without a network for a
 * day.
 */
const REMEMBERED_FOR = 24 * 60 * 60_000
/** Of more requests by one officer, only the latest are remembered. */
const MOST_OF_OFFICER = 50

/** Requests that are still being answered, by their ids. */
const unfinished = new Map<string, Promise<unknown>>()

type WrittenRecords = NonNullable<ReturnType<typeof writtenRecords.getStore>>

function remember(id: string, who: string, answer: unknown, written: WrittenRecords) {
  // The token of a login isn't stored. Whoever signs in again gets a new login.
  if (typeof answer === 'object' && answer && 'token' in answer) return
  const earlier = doneRequests.where('who', who)
  if (earlier.length >= MOST_OF_OFFICER) doneRequests.remove([earlier[0].id])
  const onlyChanged = ![...written.values()].includes('createdOrRemoved')
  doneRequests.save({ id, who, at: Date.now(), wrote: [...written.keys()], onlyChanged, answer })
}

/**
 * Forgets earlier requests that wrote one of these records too: when they come again, they are done again.
 * - The officer's own: he has changed the record since. If he then saves his earlier words again, they may come with the
 *   earlier number, and have to be stored once more.
 * - A colleague's that only changed records: if he sends one again, he wants it to replace what this officer wrote. His
 *   others stay remembered: what he created would be created a second time, and what he removed can't be removed again.
 */
function forgetEarlier(who: string, written: WrittenRecords) {
  for (const request of doneRequests.all()) {
    const wroteSame = request.wrote.some((record) => written.has(record))
    if (wroteSame && (request.who === who || request.onlyChanged)) doneRequests.remove([request.id])
  }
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

  const written: WrittenRecords = new Map()
  function finish(result: unknown) {
    forgetEarlier(who, written)
    if (id && written.size) remember(id, who, result, written)
    return result
  }
  const answer = transaction(() => {
    const result = writtenRecords.run(written, work)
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
