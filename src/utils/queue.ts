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
 * Returns the function by which a form saves by itself. Each save waits for the earlier work in the queue.
 *
 * A tap that leaves both a field and its page calls the function twice. As long as `content` answers the same, the
 * second call only waits for the first save.
 */
export function createAutoSave<T>(
  save: () => Promise<T>,
  content: () => unknown,
  inTurn = createQueue(),
): () => Promise<T> {
  let running: { content: unknown; done: Promise<T> } | undefined
  return () => {
    const current = content()
    if (running && running.content === current) return running.done
    const done = inTurn(save).finally(() => {
      // A later save may be under way by now.
      if (running?.done === done) running = undefined
    })
    running = { content: current, done }
    return done
  }
}
