import type { OperationInfo, Travel } from '@/api/operation'
import { isTrue, HttpRefusal } from './answer'
import { contractOf, recordShape, type Shape } from './shapes'

/**
 * What an operation is given: only what its declaration names, and each value of the type that stands there,
 * whatever was sent. So nothing else gets into a record, and a text never stands where a list belongs.
 */
export function cleanParams(operation: OperationInfo, sent: object) {
  const shape = contractOf(operation).paramsShape
  const params = fit(sent, shape, operation.travel) as Record<string, unknown>
  if (typeof shape === 'object' && 'record' in shape)
    for (const name of recordShape(shape).requiredFields) if (params[name] === undefined) wrong(name)
  return params
}

function wrong(place: string): never {
  throw new HttpRefusal(400, `参数有误：${place}`)
}

function fit(value: unknown, shape: Shape, travel: Travel, place = ''): unknown {
  if (shape === 'any' || value === undefined) return value
  // A query holds texts only: lists and records as their operation reads them.
  if (place && (travel === 'query' || travel === 'multipart')) return fitValue(value, 'text', travel, place)
  if (typeof shape === 'string') return fitValue(value, shape, travel, place)
  if (value === null) return undefined
  if ('list' in shape) {
    if (!Array.isArray(value)) wrong(place)
    return value
      .map((one, i) => fit(one, shape.list, travel, `${place}[${i}]`))
      .filter((one) => one !== undefined)
  }
  if (typeof value !== 'object' || Array.isArray(value)) wrong(place)
  const { fields, otherFields: others } = recordShape(shape)
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, one]) => {
      const expected = Object.hasOwn(fields, name) ? fields[name] : others
      const fitting = expected && fit(one, expected, travel, place ? `${place}.${name}` : name)
      return fitting === undefined ? [] : [[name, fitting]]
    }),
  )
}

/** Some clients send a number for a text, a text for a number, and `null` for an empty text. */
function fitValue(value: unknown, shape: Shape, travel: Travel, place: string) {
  if (typeof value === 'object' && value) wrong(place)
  if (shape === 'text' || travel !== 'json') return String(value ?? '')
  if (value === null || shape === 'text or number') return value ?? undefined
  if (shape === 'flag') return isTrue(value)
  if (value === '') return undefined
  return Number.isNaN(Number(value)) ? wrong(place) : Number(value)
}
