import type { Batch } from '@/api/operation'

/**
 * Returns a function that sends what waits on the phone, by `sendAll`. Only one run goes on at a time: a call during a
 * run joins it.
 *
 * `byHand` says that the officer sends it himself. He may then be asked to give up signatures, until he declines:
 * `batch.mayAsk`, which goes with the requests, says whether he still may. The call resolves to its last value.
 */
export function createWaitingSender(batch: Batch, sendAll: () => Promise<void>) {
  let running: Promise<boolean> | undefined

  async function run(): Promise<boolean> {
    const beganByHand = batch.mayAsk
    const beganOnline = navigator.onLine
    await sendAll()
    // The officer may have joined a run that the phone had begun by itself. What needed his consent before that was
    // left, so all that still waits is sent again.
    const officerHasJoined = !beganByHand && batch.mayAsk
    // What failed before the network came back is sent again, too, because the call that follows the network's return has
    // only joined this run.
    const networkIsBack = !beganOnline && navigator.onLine
    return officerHasJoined || networkIsBack ? run() : batch.mayAsk
  }

  return function send(byHand = false) {
    batch.mayAsk ||= byHand
    return (running ??= run().finally(() => {
      running = undefined
      batch.mayAsk = false
    }))
  }
}
