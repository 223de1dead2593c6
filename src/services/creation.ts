import { ok, type Envelope, type Reply } from '@/api/operation'

/** A good one has all that its operation promises. */
type Answered<R extends Envelope> = R & Required<Omit<R, keyof Envelope>>

/**
 * Creates one record, however often the officer tries, and then the next one. When the answer was lost and he has
 * typed on since, what went first goes again as it was: the back end says what became of it, and the rest is a
 * change of that.
 */
export function creatorWithoutDoubles<Q extends object, R extends Envelope>(
  save: (record: Q) => Promise<R>,
  /** What names the record from now on. */
  nameOf: (reply: Answered<R>) => Partial<Q>,
  /** Keeps on the device what went without an answer, for the next start of the app. */
  kept?: { read(): Q | undefined; write(record: Q): void },
) {
  let lost: Q | undefined
  let name: Partial<Q> | undefined

  return async (record: Q): Promise<R> => {
    if (!name) lost ??= kept?.read()
    if (lost) {
      const first = await save(lost)
      if (first.lost) return first
      lost = undefined
      if (ok(first)) name = nameOf(first as Answered<R>)
    }
    const reply = await save({ ...record, ...name })
    if (reply.lost && !name) {
      lost = record
      kept?.write(record)
    }
    if (ok(reply)) name = undefined
    return reply
  }
}

/**
 * The same for what gets no name, or can't be changed once it is there: what went before is taken back when the
 * officer sends other words for it.
 */
export function senderWithoutDoubles<Q, A>(
  save: (record: Q) => Promise<Reply<A>>,
  takeBack: (sent: Q, answer: A) => Promise<Envelope>,
) {
  let sent: Q | undefined
  let reply: Reply<A> = {}

  return async (record: Q): Promise<Reply<A>> => {
    const isSame = JSON.stringify(sent) === JSON.stringify(record)
    if (isSame && ok(reply)) return reply
    if (sent && !isSame) {
      if (reply.lost) reply = await save(sent)
      if (reply.lost) return reply
      const gone = ok(reply) ? await takeBack(sent, reply.data) : {}
      // Where the back end refuses that, both stay.
      if (gone.failed) return gone
    }
    sent = record
    return (reply = await save(record))
  }
}
