import type { OperationInfo } from '@/api/operation'
import { contractOf, recordShape, type Shape } from './shapes'

/**
 * The answer of an operation as it is sent: only the fields that its declaration promises, and null for an empty
 * text or list, as other back ends write it. So no screen comes to rely on something that only this back end would
 * say.
 */
export function cleanAnswer(operation: OperationInfo, payload: unknown) {
  return cleanValue(payload, contractOf(operation).answerShape)
}

function cleanValue(value: unknown, shape: Shape): unknown {
  if (value === '' || (Array.isArray(value) && !value.length)) return null
  if (typeof value !== 'object' || !value || typeof shape === 'string') return value
  if ('list' in shape) return Array.isArray(value) ? value.map((one) => cleanValue(one, shape.list)) : value
  const { fields, otherFields } = recordShape(shape)
  const record: Record<string, unknown> = {}
  for (const [name, inner] of Object.entries(value)) {
    const innerShape = Object.hasOwn(fields, name) ? fields[name] : otherFields
    if (innerShape && inner !== undefined) record[name] = cleanValue(inner, innerShape)
  }
  return record
}
