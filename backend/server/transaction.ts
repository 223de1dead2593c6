import { AsyncLocalStorage } from 'node:async_hooks'
import { database } from './database'

interface Step {
  /** Writes it to the database. */
  write?(): void
  /** Follows when everything has been written. */
  committed?(): void
  undo?(): void
}

let steps: Step[] | undefined

/**
 * What `work` writes is written whole or not at all, also when the process is killed in the middle; an
 * error or a refusal undoes it. It waits for nothing, or other officers' writes would get into it.
 *
 * The server runs each handler in one. Only what a handler writes after an `await` needs its own.
 */
export function transaction<T>(work: () => T): T {
  const outermost = !steps
  const open = (steps ??= [])
  const before = open.length
  try {
    const result = work()
    if (outermost) commitSoFar()
    return result
  } catch (error) {
    for (const one of open.splice(before).reverse()) one.undo?.()
    throw error
  } finally {
    if (outermost) steps = undefined
  }
}

/** What the operation has written stays, even if it is refused after that: a counted try, say. */
export function commitSoFar() {
  while (steps?.length) {
    const done = steps
    database?.write(() => done.forEach((one) => one.write?.()))
    for (const one of done.splice(0)) one.committed?.()
  }
}

/** Hears which records an operation changes, also after it has waited for something. */
export const changedRecords = new AsyncLocalStorage<Set<string>>()

/** Adds to the open transaction. */
export function addStep(one: Step) {
  transaction(() => steps!.push(one))
}

/** For what can't be undone, such as deleting a file: it waits until the records are written. */
export const afterCommit = (work: () => void) => addStep({ committed: work })
