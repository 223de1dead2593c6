/** Returns a function that runs each piece of work once all earlier ones have ended, also if they failed. */
export function createQueue() {
  let lastWork: Promise<unknown> = Promise.resolve()
  return function inTurn<T>(work: () => Promise<T>): Promise<T> {
    const result = lastWork.then(work)
    lastWork = result.catch(() => undefined)
    return result
  }
}

/**
 * For a form that saves whenever the officer leaves a field or the page. One tap can do both, and would save twice. So
 * if `version` answers the same at the second call as at the first, that call doesn't save, but gets the result of the
 * first. `version` has to answer something else after each change, even if the officer takes one back. Each save waits
 * for the earlier work in the queue.
 */
export function withoutDoubleSaves<T>(
  save: () => Promise<T>,
  version: () => unknown,
  inTurn = createQueue(),
): () => Promise<T> {
  let running: { version: unknown; done: Promise<T> } | undefined
  return () => {
    const current = version()
    if (running && running.version === current) return running.done
    const done = inTurn(save).finally(() => {
      // A later save may be under way by now.
      if (running?.done === done) running = undefined
    })
    running = { version: current, done }
    return done
  }
}
