import { SUCCESS, type Envelope, type OperationInfo } from './operation'

/**
 * A type as the build writes it: text ('t'), number ('n'), either of them ('e'), flag ('f'), anything ('a'); a
 * list in brackets; a record by its index in `records`.
 */
export type Shape = 't' | 'n' | 'e' | 'f' | 'a' | [Shape] | number

/** What the types in `src/api` promise of each answer; made with the build. */
export interface AnswerShapes {
  /** By method and path, such as "GET /law". A "?" follows if the operation may have nothing to answer. */
  operations: Record<string, Shape>
  /** The fields of each record by name. A "?" follows the name if the field may be missing. */
  records: Record<string, Shape>[]
}

interface Field {
  name: string
  isRequired: boolean
  shape: Shape
}
const fieldsByRecord = new WeakMap<Record<string, Shape>, Field[]>()

/** The fields are read once, since long lists ask for them with each row. */
function fieldsOf(record: Record<string, Shape>) {
  const fields =
    fieldsByRecord.get(record) ??
    Object.entries(record).map(([name, shape]) => ({
      name: name.replace('?', ''),
      isRequired: !name.endsWith('?'),
      shape,
    }))
  fieldsByRecord.set(record, fields)
  return fields
}

/**
 * Services leave out what is empty, and write the same id now as a text and now as a number. Here each value
 * becomes what its type says, so that no screen has to know: a required text or list is empty instead of missing,
 * and a required record has its required fields. A missing number or flag stays missing, since 0 or "no" would say
 * something. Records are changed in place.
 */
function normalize(value: unknown, shape: Shape, records: AnswerShapes['records']): unknown {
  const isMissing = value === undefined || value === null || value === ''
  if (shape === 'a') return value
  if (shape === 'e') return isMissing ? '' : value
  if (shape === 't') {
    if (isMissing) return ''
    return typeof value === 'object' ? value : String(value)
  }
  if (shape === 'f') return isMissing ? undefined : [true, 1, 'true', '1'].includes(value as boolean)
  if (shape === 'n') {
    if (isMissing) return undefined
    if (typeof value !== 'string') return value
    return value.trim() && !isNaN(+value) ? +value : undefined
  }
  if (typeof shape === 'object') {
    if (isMissing) return []
    if (!Array.isArray(value)) return value
    const [rowShape] = shape
    // Null in a list of records is no row.
    const rows = typeof rowShape === 'number' ? value.filter((row) => row !== null) : value
    return rows.map((row) => normalize(row, rowShape, records))
  }
  if (!isMissing && (typeof value !== 'object' || Array.isArray(value))) return value
  const record = (isMissing ? {} : value) as Record<string, unknown>
  for (const field of fieldsOf(records[shape])) {
    const fieldValue = record[field.name]
    const isSent = fieldValue !== undefined && fieldValue !== null
    if (isSent || field.isRequired) record[field.name] = normalize(fieldValue, field.shape, records)
  }
  return record
}

const requiredShapes = (record: Record<string, Shape>) =>
  Object.entries(record).flatMap(([field, shape]) => (field.endsWith('?') ? [] : [shape]))

/** Whether a record holds nothing but lists and their lengths, like a page of rows, or several such pages. */
function holdsOnlyLists(recordIndex: number, records: AnswerShapes['records']): boolean {
  const fields = requiredShapes(records[recordIndex])
  const isList = (shape: Shape) =>
    typeof shape === 'number' ? holdsOnlyLists(shape, records) : Array.isArray(shape)
  return fields.some(isList) && fields.every((shape) => shape === 'n' || isList(shape))
}

export function normalizeAnswer<E extends Envelope & { data?: unknown }>(
  { method, path, answer }: OperationInfo,
  envelope: E,
  shapes: AnswerShapes | undefined,
): E {
  if (!shapes || envelope.code !== SUCCESS) return envelope
  const { operations, records } = shapes
  const name = `${method} ${path}`
  const mayAnswerNothing = `${name}?` in operations
  const shape = operations[mayAnswerNothing ? `${name}?` : name]
  if (shape === undefined) return envelope
  if (answer === 'flat') return normalize(envelope, shape, records) as E
  // A missing page of rows is an empty one, which `normalize` makes below. No other record is made up.
  if (typeof shape === 'number' && !envelope.data && !holdsOnlyLists(shape, records)) {
    // A record of figures alone may be missing: there is nothing to count then.
    const holdsOnlyFigures = Object.values(records[shape]).every((one) => one === 'n')
    // So may a record that requires no field, such as the first values of a document.
    const requiresNothing = !requiredShapes(records[shape]).length
    const mayBeMissing = mayAnswerNothing || holdsOnlyFigures || requiresNothing
    // For a record that was deleted meanwhile, back ends may answer nothing, as a success. That is a failure here.
    const isGone = method === 'GET' && !mayBeMissing
    return isGone ? ({ failed: true } as E) : envelope
  }
  return { ...envelope, data: normalize(envelope.data, shape, records) }
}
