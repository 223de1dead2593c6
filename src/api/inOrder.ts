import { SUCCESS, type Envelope, type OperationInfo } from './operation'

/** Text, number, either of them, flag or anything; a list in brackets; a record by its number. */
export type Shape = 't' | 'n' | 'e' | 'f' | 'a' | [Shape] | number

/** What the types in `src/api` promise of each answer; made with the build. */
export interface AnswerShapes {
  /** By method and path. One that may have nothing to answer ends in "?", as does a field that may be missing. */
  operations: Record<string, Shape>
  records: Record<string, Shape>[]
}

interface Field {
  name: string
  needed: boolean
  inner: Shape
}
const read = new WeakMap<Record<string, Shape>, Field[]>()

/** Read once for all the rows of all lists. */
function fieldsOf(record: Record<string, Shape>) {
  const fields =
    read.get(record) ??
    Object.entries(record).map(([field, inner]) => ({
      name: field.replace('?', ''),
      needed: !field.endsWith('?'),
      inner,
    }))
  read.set(record, fields)
  return fields
}

/**
 * Services leave out what is empty, and write the same id now as a text and now as a number. Here each value
 * becomes what its type says, so that no screen has to know: a text or list that can't be missing is empty,
 * and what a record must hold is there. A missing number stays missing, since 0 would say something.
 */
function inOrder(value: unknown, shape: Shape, { records }: AnswerShapes): unknown {
  function put(value: unknown, shape: Shape): unknown {
    const missing = value === undefined || value === null || value === ''
    if (shape === 'a') return value
    if (shape === 'e') return missing ? '' : value
    if (shape === 't') return missing ? '' : typeof value === 'object' ? value : String(value)
    if (missing && typeof shape !== 'object' && typeof shape !== 'number') return undefined
    if (shape === 'f') return [true, 1, 'true', '1'].includes(value as boolean)
    if (shape === 'n')
      return typeof value !== 'string' ? value : value.trim() && !isNaN(+value) ? +value : undefined
    if (typeof shape === 'object') {
      if (missing) return []
      if (!Array.isArray(value)) return value
      // No record at all is no row.
      const rows = typeof shape[0] === 'number' ? value.filter((one) => one !== null) : value
      return rows.map((one) => put(one, shape[0]))
    }
    if (!missing && (typeof value !== 'object' || Array.isArray(value))) return value
    const record = (missing ? {} : value) as Record<string, unknown>
    for (const { name, needed, inner } of fieldsOf(records[shape])) {
      const known = record[name] !== undefined && record[name] !== null
      if (known || needed) record[name] = put(record[name], inner)
    }
    return record
  }
  return put(value, shape)
}

/** The fields that a record can't be without. */
const needed = (record: Record<string, Shape>) =>
  Object.entries(record).flatMap(([field, shape]) => (field.endsWith('?') ? [] : [shape]))

/** Only lists, and how long they are: a page of rows, for one, or several beside each other. */
function isOfLists(record: number, records: AnswerShapes['records']): boolean {
  const fields = needed(records[record])
  const isList = (shape: Shape) =>
    typeof shape === 'number' ? isOfLists(shape, records) : Array.isArray(shape)
  return fields.some(isList) && fields.every((shape) => shape === 'n' || isList(shape))
}

/** The answer of an operation as its declaration promises it. */
export function answerInOrder<E extends Envelope & { data?: unknown }>(
  { method, path, answer }: OperationInfo,
  envelope: E,
  shapes: AnswerShapes | undefined,
): E {
  if (!shapes || envelope.code !== SUCCESS) return envelope
  const { operations, records } = shapes
  const name = `${method} ${path}`
  const shape = operations[name] ?? operations[`${name}?`]
  if (shape === undefined) return envelope
  if (answer === 'flat') return inOrder(envelope, shape, shapes) as E
  if (typeof shape === 'number' && !envelope.data && !isOfLists(shape, records)) {
    // Who asks for a record that was deleted meanwhile may get nothing, as a success. Missing counts say nothing.
    const isGone = method === 'GET' && name in operations && needed(records[shape]).some((one) => one !== 'n')
    return isGone ? ({ failed: true } as E) : envelope
  }
  return { ...envelope, data: inOrder(envelope.data, shape, shapes) }
}
