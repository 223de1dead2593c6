import type { OperationInfo } from '@/api/operation'
import { contractOf, recordShape, type Shape } from './shapes'

/**
 * What leaves an operation: no more than its declaration promises, and null for an empty text or list, as other
 * services write it. So no screen comes to rely on what only this back end would say.
 */
export function cleanAnswer(operation: OperationInfo, payload: unknown) {
  return promised(payload, contractOf(operation).answerShape)
}

function promised(value: unknown, shape: Shape): unknown {
  if (value === '' || (Array.isArray(value) && !value.length)) return null
  if (typeof value !== 'object' || !value || typeof shape === 'string') return value
  if ('list' in shape) return Array.isArray(value) ? value.map((one) => promised(one, shape.list)) : value
  const { fields, otherFields: others } = recordShape(shape)
  const record: Record<string, unknown> = {}
  for (const [name, one] of Object.entries(value)) {
    const expected = Object.hasOwn(fields, name) ? fields[name] : others
    if (expected && one !== undefined) record[name] = promised(one, expected)
  }
  return record
}
