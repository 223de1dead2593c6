import type { AnswerShapes, Shape } from '@/api/normalizeAnswer'
import { declaredOperations, recordShape, type Shape as DeclaredShape } from './shapes'

const records: AnswerShapes['records'] = []
/**
 * Where the type of a record stands in `records`, by its number in `shapes.ts`. The two numbers differ, because
 * `shapes.ts` also numbers the types that only requests have.
 */
const recordNumbers = new Map<number, number>()

/** The letters that stand for the plain types in `src/api/normalizeAnswer.ts`. */
const letters = { text: 't', number: 'n', 'text or number': 'e', flag: 'f', any: 'a' } as const

/** A type in the short form that the app reads. The name of a field that may be missing ends in "?". */
function shortForm(shape: DeclaredShape): Shape {
  if (typeof shape === 'string') return letters[shape]
  if ('list' in shape) return [shortForm(shape.list)]
  const existing = recordNumbers.get(shape.record)
  if (existing !== undefined) return existing
  const record: AnswerShapes['records'][number] = {}
  const number = records.push(record) - 1
  // Noted before the fields are read, because one of them may have this very type.
  recordNumbers.set(shape.record, number)
  const { fields, requiredFields } = recordShape(shape)
  for (const [name, inner] of Object.entries(fields)) {
    const field = shortForm(inner)
    // The app leaves a value of the type 'any' as it came, so it needn't know of the field.
    if (field === 'a') continue
    const key = requiredFields.includes(name) ? name : name + '?'
    record[key] = field
  }
  return number
}

const operations: AnswerShapes['operations'] = {}
for (const { operation, answerShape, mayAnswerNothing } of declaredOperations) {
  const name = `${operation.method} ${operation.path}`
  operations[mayAnswerNothing ? name + '?' : name] = shortForm(answerShape)
}

/** What the types in `src/api` promise of each answer, so that the app can put answers in order by it. */
export const answerShapes: AnswerShapes = { operations, records }
