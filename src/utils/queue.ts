/** Returns a function that runs each piece of work once all earlier ones have ended, also if they failed. */
export function createQueue() {
  let lastWork: Promise<unknown> = Promise.resolve()
  return function inTurn<T>(work: () => Promise<T>): Promise<T> {
    const result = lastWork.then(work)
    lastWork = result.catch(() => undefined)
    return result
  }
}
