import type { OperationInfo, Travel } from '@/api/operation'
import { isTrue, HttpRefusal } from './answer'
import { contractOf, recordShape, type Shape } from './shapes'

/**
 * The parameters of a request as its operation gets them: only the fields that its declaration names, so that nothing
 * else gets into a record. In JSON each value is converted to the declared type. In a query or a form the values stay
 * texts. A missing required parameter and a value of another kind, such as a text in place of a list, end the request.
 * Whether the records within the parameters are complete isn't checked.
 */
export function cleanParams(operation: OperationInfo, sent: object) {
  const shape = contractOf(operation).paramsShape
  const params = cleanValue(sent, shape, operation.travel) as Record<string, unknown>
  if (typeof shape === 'object' && 'record' in shape) {
    for (const name of recordShape(shape).requiredFields) if (params[name] === undefined) refuseParam(name)
  }
  return params
}

function refuseParam(place: string): never {
  throw new HttpRefusal(400, `参数有误：${place}`)
}

/**
 * `place` says where in the parameters the value stands, such as `list[0].name`. It is empty for the parameters as a
 * whole.
 */
function cleanValue(value: unknown, shape: Shape, travel: Travel, place = ''): unknown {
  if (shape === 'any' || value === undefined) return value
  // Each field of a query or a multipart form is a text. A list or a record stands there as JSON, which is left for the
  // operation to read. In a plain form (`parseForm`) lists and records have arrived as such.
  if (place && (travel === 'query' || travel === 'multipart'))
    return cleanScalar(value, 'text', travel, place)
  if (typeof shape === 'string') return cleanScalar(value, shape, travel, place)
  if (value === null) return undefined
  if ('list' in shape) {
    if (!Array.isArray(value)) refuseParam(place)
    return value
      .map((one, index) => cleanValue(one, shape.list, travel, `${place}[${index}]`))
      .filter((one) => one !== undefined)
  }
  if (typeof value !== 'object' || Array.isArray(value)) refuseParam(place)
  const { fields, otherFields } = recordShape(shape)
  const cleanFields: [string, unknown][] = []
  for (const [name, inner] of Object.entries(value)) {
    // `otherFields` is the type of any further field, in a record that may have fields of any name.
    const innerShape = Object.hasOwn(fields, name) ? fields[name] : otherFields
    if (!innerShape) continue
    const cleanInner = cleanValue(inner, innerShape, travel, place ? `${place}.${name}` : name)
    if (cleanInner !== undefined) cleanFields.push([name, cleanInner])
  }
  return Object.fromEntries(cleanFields)
}

/**
 * A single value. In JSON it is converted to the declared type: some clients send a number for a text, a text for a
 * number, and `null` for an empty text.
 */
function cleanScalar(value: unknown, shape: Shape, travel: Travel, place: string) {
  if (typeof value === 'object' && value) refuseParam(place)
  // Only JSON has numbers and truth values. Everything else travels as text, and its operation converts it.
  if (shape === 'text' || travel !== 'json') return String(value ?? '')
  if (value === null) return undefined
  if (shape === 'text or number') return value
  if (shape === 'flag') return isTrue(value)
  if (value === '') return undefined
  return Number.isNaN(Number(value)) ? refuseParam(place) : Number(value)
}
