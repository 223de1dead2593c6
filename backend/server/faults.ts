import type { OperationInfo } from '@/api/operation'

/** What the server does instead of answering: a status, an answer with an empty `code`, a delay, or nothing at all. */
export type Fault = 400 | 401 | 402 | 403 | 404 | 408 | 500 | 503 | 'lost' | 'slow' | 'silent' | 'broken'

interface Ordered {
  method: string
  path: string
  fault: Fault
  /** How often it still happens. */
  times: number
  text?: string
}

let ordered: Ordered[] = []

export function orderFault(
  order: Pick<OperationInfo, 'method' | 'path'> & { fault: Fault; times?: number; text?: string },
) {
  ordered.push({ ...order, times: order.times ?? Infinity })
}

export function clearFaults() {
  ordered = []
}

export function faultFor(operation: OperationInfo): Ordered | undefined {
  const found = ordered.find(
    (one) => one.path === operation.path && one.method === operation.method && one.times > 0,
  )
  if (found) found.times--
  return found
}
