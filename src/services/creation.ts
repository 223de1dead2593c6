import { ok, type Envelope, type Reply } from '@/api/operation'
import { noteIfCovered } from '@/utils/noteIfCovered'

/**
 * Sends a request. If the app may never learn how it went, `keep` stores on the phone what the next try has to know.
 * That is so if the answer is lost, and while another app covers this one, because the phone may end this one there.
 */
export async function keepIfUnanswered<R extends Envelope>(send: () => Promise<R>, keep: () => void) {
  const reply = await noteIfCovered(send, keep)
  if (reply.lost) keep()
  return reply
}

/** An answer that says success has all fields that its operation promises. */
type SuccessOf<R extends Envelope> = R & Required<Omit<R, keyof Envelope>>

/**
 * Returns a function that creates a record. Called again after a lost answer, it doesn't create a second one,
 * even if the officer has changed the record meanwhile: it first sends the earlier version again, which the
 * back end recognises, and then saves the present one as a change of that record. After a success the next call
 * creates a new record.
 *
 * Back ends recognise a request only for some time, the local one for a day. Called again later than that, the function
 * does create a second record.
 */
export function creatorWithoutDoubles<Q extends object, R extends Envelope>(
  save: (record: Q) => Promise<R>,
  /** Takes the new record's id from the answer, under the name by which a change sends it. */
  idFrom: (reply: SuccessOf<R>) => Partial<Q>,
  /**
   * Keeps on the phone what was sent without an answer, so that this also holds after a new start of the app. The
   * caller empties it after a success.
   */
  unansweredStorage?: { read(): Q | undefined; write(record: Q): void },
) {
  /** What was sent last, as long as its answer is missing. */
  let unanswered: Q | undefined
  /** The field with the id of a record that was created, but hasn't got the officer's latest changes. */
  let idField: Partial<Q> | undefined

  return async (record: Q): Promise<R> => {
    // Once the id is known, the storage still holds the earlier version, which mustn't be sent again.
    if (!idField) unanswered ??= unansweredStorage?.read()
    if (unanswered) {
      const earlierReply = await save(unanswered)
      // `lost`: no answer came, and the record may have been stored.
      if (earlierReply.lost) return earlierReply
      if (ok(earlierReply)) {
        idField = idFrom(earlierReply as SuccessOf<R>)
        // If the app ends before the change below is answered, its next start must know that the record exists.
        unansweredStorage?.write({ ...unanswered, ...idField })
      }
      unanswered = undefined
    }
    // Only a creation is remembered. A lost change of an existing record can simply be sent again.
    const isCreation = !idField
    const reply = await keepIfUnanswered(
      () => save({ ...record, ...idField }),
      () => isCreation && unansweredStorage?.write(record),
    )
    if (reply.lost && isCreation) unanswered = record
    if (ok(reply)) idField = undefined
    return reply
  }
}

/**
 * Returns a function that sends a record which gets no id or can't be changed. Called again with the same record, it
 * stores no second one. If the officer sends other words after an earlier attempt, `takeBack` removes what that attempt
 * has stored, even if the attempt succeeded. So each new record needs a sender of its own.
 */
export function senderWithoutDoubles<Q, A>(
  save: (record: Q) => Promise<Reply<A>>,
  takeBack: (sent: Q, answer: A) => Promise<Envelope>,
) {
  let lastSent: Q | undefined
  let lastReply: Reply<A> = {}
  /** `takeBack` got no usable answer, so the last record may be gone. Even the same words are then sent anew. */
  let isPerhapsRemoved = false

  return async (record: Q): Promise<Reply<A>> => {
    const isSame = !isPerhapsRemoved && JSON.stringify(lastSent) === JSON.stringify(record)
    if (isSame && ok(lastReply)) return lastReply
    if (lastSent && !isSame) {
      // Nobody knows whether the earlier record was stored. So it is sent again as it was: the back end stores it only
      // once, and its answer says what `takeBack` has to remove.
      if (lastReply.lost) lastReply = await save(lastSent)
      if (lastReply.lost) return lastReply
      if (ok(lastReply)) {
        const removal = await takeBack(lastSent, lastReply.data)
        // Without a usable answer (`failed`) nobody knows whether the earlier record still exists, so the new one
        // isn't sent yet. If the back end refuses to remove the earlier one, both records stay.
        isPerhapsRemoved = !!removal.failed
        if (isPerhapsRemoved) return removal
      }
    }
    lastSent = record
    lastReply = await save(record)
    return lastReply
  }
}
