import { AsyncLocalStorage } from 'node:async_hooks'
import { database } from './database'

/** One change of a transaction. It is made in memory at once, and written when the transaction is committed. */
interface Step {
  /** Writes the change to the database. */
  write?(): void
  /** Runs after all steps have been written. */
  committed?(): void
  /** Takes the change back in memory. */
  undo?(): void
}

/** The steps of the open transaction that aren't written yet; undefined while no transaction is open. */
let steps: Step[] | undefined

/**
 * Writes the changes that `work` makes to the database all together, or none of them, also when the process is killed
 * in the middle. An error or a refusal in `work` undoes them. The transaction ends when `work` returns. So `work` must
 * not be `async`: what it does after an `await` would lie outside, and a refusal there would undo nothing.
 *
 * The server runs each handler in a transaction. A refusal undoes it, unless the handler is `async`. So an `async`
 * handler needs a transaction of its own for changes that belong together.
 */
export function transaction<T>(work: () => T): T {
  const isOutermost = !steps
  const openSteps = (steps ??= [])
  const stepsBefore = openSteps.length
  try {
    const result = work()
    if (isOutermost) commitSoFar()
    return result
  } catch (error) {
    const ownSteps = openSteps.splice(stepsBefore)
    for (const step of ownSteps.reverse()) step.undo?.()
    throw error
  } finally {
    if (isOutermost) steps = undefined
  }
}

/**
 * Writes the changes so far, which stay even if the operation is refused after that. A login needs this: the try is
 * counted, even if the password is wrong.
 */
export function commitSoFar() {
  // What runs after the commit may add steps, which are written in the next round.
  while (steps?.length) {
    const openSteps = steps
    database?.write(() => openSteps.forEach((step) => step.write?.()))
    const writtenSteps = openSteps.splice(0)
    for (const step of writtenSteps) step.committed?.()
  }
}

/** What an operation has written. */
export interface Writes {
  /** The records, each as "collection id". */
  records: Set<string>
  /** False once the operation has called `keepFirstAnswer`. */
  mayBeDoneAgain: boolean
}

/**
 * What the running operation has written: `collection.ts` notes it, and `repeated.ts` reads it. Unlike a variable, this
 * also tells operations apart that wait for something at the same time.
 */
export const runningWrites = new AsyncLocalStorage<Writes | undefined>()

/**
 * A request that comes again after a colleague has changed the same record is done again. An operation that would do
 * harm if it were done twice calls this function: its request then gets its first answer, and the colleague's change
 * stays. `collection.ts` calls it for each operation that creates, removes or signs a record. The table in
 * `repeated.ts` shows all cases.
 */
export function keepFirstAnswer() {
  const writes = runningWrites.getStore()
  if (writes) writes.mayBeDoneAgain = false
}

/**
 * Does work whose writes aren't noted in `runningWrites`. A noted write outdates earlier requests that wrote the same
 * record, so that they are done again if the officer sends them again (see the table in `repeated.ts`). Two cases
 * mustn't lead to that:
 * - An officer looks at a paper, and the back end stores its file. The app asks for it by a POST, which would otherwise
 *   count as a change of his.
 * - An officer adds lines to a document, such as questions to an inquiry, and then changes the document. If the first
 *   request had noted the document, the second one would outdate the first. If the first then came again, its lines
 *   would be added twice. So a request that adds lines notes only the small records that `documentLines.ts` stores for
 *   them. It has to note something, because a request that notes no record isn't remembered.
 */
export const writeWithoutNoting = <T>(work: () => T): T => runningWrites.run(undefined, work)

/** Adds a step to the open transaction, or runs it in a transaction of its own. */
export function addStep(step: Step) {
  transaction(() => steps!.push(step))
}

/** For work that can't be undone, such as deleting a file: it waits until the records are written. */
export const afterCommit = (work: () => void) => addStep({ committed: work })
