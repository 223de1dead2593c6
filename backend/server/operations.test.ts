import { expect, test } from 'vitest'
import { firstValuesOfInspection } from '../areas/checklist/inspections'
import { operationHandlers } from './answer'
import { createServer } from './server'
import { declaredOperations, recordShape } from './shapes'

test('every declared operation is answered once, and none is declared twice', async () => {
  // Fails if an operation is answered twice, because its route would then exist twice.
  await createServer()
  const methodAndPath = ({ operation }: { operation: { method: string; path: string } }) =>
    `${operation.method} ${operation.path}`
  const declared = declaredOperations.map(methodAndPath)
  const answered = operationHandlers.map(methodAndPath)
  expect(declared.length).toBeGreaterThan(300)
  expect(declared.filter((one) => !answered.includes(one))).toEqual([])
  expect(answered.filter((one) => !declared.includes(one))).toEqual([])
  expect(declared.filter((one, i) => declared.indexOf(one) !== i)).toEqual([])
})

const requestFields = declaredOperations.flatMap(({ paramsShape }) =>
  typeof paramsShape === 'object' && 'record' in paramsShape
    ? Object.keys(recordShape(paramsShape).fields)
    : [],
)

test('every field of an inspection can be changed by a request', () => {
  // Requests change these three by fields with other names.
  const changeable = [...requestFields, 'officers', 'signings', 'isInspComplete']
  expect(Object.keys(firstValuesOfInspection).filter((name) => !changeable.includes(name))).toEqual([])
})

const sources = import.meta.glob<string>(['/src/**/*.{vue,ts}', '!/src/api/**', '!/src/**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

test('the app’s code names every field of a request, so that none is declared in vain', () => {
  const words = new Set(Object.values(sources).join('\n').match(/\w+/g))
  /** Fields that only other clients send, or whose names the app puts together. */
  const notWritten =
    /^(signType|lawUserNameStr|noticeDate|gender|unionId|\w+New|(organization|legal|office)(Opinion|Time))$/
  // Of a name such as "companyDTO.id" only the last part is looked for, because `words` has no dots.
  const unknown = requestFields.filter(
    (name) => !words.has(name.split('.').at(-1)!) && !notWritten.test(name),
  )
  expect(unknown).toEqual([])
})
