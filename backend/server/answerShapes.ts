import type { AnswerShapes, Shape } from '@/api/inOrder'
import { declaredOperations, recordShape, type Shape as Declared } from './shapes'

const records: AnswerShapes['records'] = []
const numbers = new Map<number, number>()

const letters = { text: 't', number: 'n', 'text or number': 'e', flag: 'f', any: 'a' } as const

function written(shape: Declared): Shape {
  if (typeof shape === 'string') return letters[shape]
  if ('list' in shape) return [written(shape.list)]
  const known = numbers.get(shape.record)
  if (known !== undefined) return known
  const record: AnswerShapes['records'][number] = {}
  const number = records.push(record) - 1
  numbers.set(shape.record, number)
  const { fields, requiredFields: needed } = recordShape(shape)
  for (const [name, inner] of Object.entries(fields)) {
    const field = written(inner)
    if (field !== 'a') record[needed.includes(name) ? name : name + '?'] = field
  }
  return number
}

const operations = Object.fromEntries(
  declaredOperations.map(
    ({ operation: { method, path }, answerShape: gives, mayAnswerNothing: mayBeNone }) => [
      `${method} ${path}${mayBeNone ? '?' : ''}`,
      written(gives),
    ],
  ),
)
/** What the app is told of the types in `src/api`, so that it can put answers in order. */
export const answerShapes: AnswerShapes = { operations, records }
