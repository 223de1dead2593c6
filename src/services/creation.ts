import { ok, type Reply } from '@/api/operation'

/**
 * Creates one record, however often the officer tries, and then the next one. When the answer was lost and he has typed on since,
 * what went first goes again as it was: the back end says what became of it, and the rest is a change of that.
 */
export function creation<Q extends object, A>(
  save: (record: Q) => Promise<Reply<A>>,
  /** What names the record from now on. */
  nameOf: (answer: A) => Partial<Q>,
) {
  let lost: Q | undefined
  let name: Partial<Q> | undefined

  return async (record: Q): Promise<Reply<A>> => {
    if (lost) {
      const first = await save(lost)
      if (first.lost) return first
      lost = undefined
      if (ok(first)) name = nameOf(first.data)
    }
    const reply = await save({ ...record, ...name })
    if (reply.lost && !name) lost = record
    if (ok(reply)) name = undefined
    return reply
  }
}
