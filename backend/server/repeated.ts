import { collection } from './collection'
import { runningWrites, transaction, type Writes } from './transaction'

/*
 * If the answer to a change is lost, the app sends the request again, with the same number. What happens then depends
 * on who has written the same record since the first time:
 *
 * | Written since by | The request has changed a record | It has created, removed or signed one (`keepFirstAnswer`) |
 * | nobody | It gets its first answer, and nothing is done. | The same. |
 * | a colleague | It is done again: "saved" would be untrue, because other words stand there. | It gets its first answer. |
 * | the same officer | It is done again: he has gone on since, and now wants this once more. | The same. |
 *
 * The back end remembers each request with its answer. To have it done again, the back end notes that it is outdated.
 *
 * All this is about the officer's next try. What the app has sent again by itself (`SENT_AGAIN`) always gets its first
 * answer.
 */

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
  /**
   * False if the request has called `keepFirstAnswer`: then a colleague's change doesn't outdate it.
   * Missing in records from older versions of this back end, and counts as false.
   */
  mayBeDoneAgain?: boolean
  /** Its records were written since, so that the officer's next try is done again. */
  isOutdated?: boolean
  answer: unknown
}

const doneRequests = collection<DoneRequest>('doneRequests', () => [])
/**
 * In milliseconds. A request that comes again later than this is done again. An officer may be without a network for a
 * day.
 */
const REMEMBERED_FOR = 24 * 60 * 60_000
/** How many requests of one officer are remembered: the latest ones. */
const MOST_PER_OFFICER = 500

/** Requests that are still being answered, by their ids. */
const unfinished = new Map<string, Promise<unknown>>()

function remember(id: string, who: string, answer: unknown, { records, mayBeDoneAgain }: Writes) {
  // The token of a login isn't stored. Whoever signs in again gets a new login.
  if (typeof answer === 'object' && answer && 'token' in answer) return
  const earlier = doneRequests.where('who', who)
  if (earlier.length >= MOST_PER_OFFICER) doneRequests.remove([earlier[0].id])
  doneRequests.save({
    id,
    who,
    at: Date.now(),
    wrote: [...records],
    mayBeDoneAgain,
    isOutdated: false,
    answer,
  })
}

/** Notes which earlier requests are to be done again, now that the officer `who` has written these records. */
function outdateEarlier(who: string, { records }: Writes) {
  if (!records.size) return
  for (const request of doneRequests.all()) {
    const wroteSame = request.wrote.some((record) => records.has(record))
    const isOwn = request.who === who
    if (wroteSame && !request.isOutdated && (isOwn || request.mayBeDoneAgain))
      doneRequests.save({ id: request.id, isOutdated: true })
  }
}

/**
 * Forgets all requests that wrote this record, whoever sent them, and even if they called `keepFirstAnswer`. This
 * is for an approval that ended without success. If the answer to its start was lost, the app sends the next start with
 * the same number, and would only get the first answer. But a new approval has to begin.
 */
export function forgetRequestsAbout(collectionName: string, recordId: string) {
  const requests = doneRequests.filter(({ wrote }) => wrote.includes(`${collectionName} ${recordId}`))
  doneRequests.remove(requests.map(({ id }) => id))
}

/**
 * Does the work of a request, up to its first `await` in one transaction, and answers its result. If the answer is
 * lost, the app sends the request again with the same number: then the first answer is given again, and nothing is
 * done.
 */
export function doOnce(
  who: string,
  pathWithNumber: string | undefined,
  work: () => unknown,
  isSentAgainByApp = false,
): unknown {
  const id = pathWithNumber && `${who} ${pathWithNumber}`
  const done = id ? doneRequests.get(id) : undefined
  const isRemembered = done && done.at > Date.now() - REMEMBERED_FOR
  if (isRemembered && (isSentAgainByApp || !done.isOutdated)) return done.answer
  if (id && unfinished.has(id)) return unfinished.get(id)

  const writes: Writes = { records: new Set(), mayBeDoneAgain: true }
  function finish(result: unknown) {
    // Only a change outdates earlier requests, not mere reading. A request counts as a change if
    // - it has a number, because the app numbers all that an officer changes, or
    // - it has called `keepFirstAnswer`, as some GETs without a number do, for example to give back a reserved number.
    // Any other GET counts as reading, even if it stores the file of a paper or notes who has read a question.
    const hasCalledKeepFirstAnswer = !writes.mayBeDoneAgain
    const isChange = !!id || hasCalledKeepFirstAnswer
    if (isChange) outdateEarlier(who, writes)
    // A request that has noted no record isn't remembered. If it comes again, it is done again.
    if (id && writes.records.size) remember(id, who, result, writes)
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
  // The transaction above ended at the first `await` of the work. So `finish` needs another one.
  const finished = answer.then((result: unknown) => transaction(() => finish(result)))
  if (id) {
    unfinished.set(id, finished)
    const removeFromUnfinished = () => unfinished.delete(id)
    finished.then(removeFromUnfinished, removeFromUnfinished)
  }
  return finished
}
