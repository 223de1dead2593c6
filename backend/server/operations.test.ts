import { expect, test } from 'vitest'
import { newChecklist } from '../areas/checklist/inspections'
import { operationHandlers } from './answer'
import { createServer } from './server'
import { declaredOperations, recordShape } from './shapes'

test('every declared operation is answered once, and none is declared twice', async () => {
  await createServer()
  const named = ({ operation }: { operation: { method: string; path: string } }) =>
    `${operation.method} ${operation.path}`
  const wanted = declaredOperations.map(named)
  const answers = operationHandlers.map(named)
  expect(wanted.length).toBeGreaterThan(300)
  expect(wanted.filter((one) => !answers.includes(one))).toEqual([])
  expect(answers.filter((one) => !wanted.includes(one))).toEqual([])
  expect(wanted.filter((one, i) => wanted.indexOf(one) !== i)).toEqual([])
})

/** The fields of all requests. */
const taken = declaredOperations.flatMap(({ paramsShape: takes }) =>
  typeof takes === 'object' && 'record' in takes ? Object.keys(recordShape(takes).fields) : [],
)

test('some operation takes each field of an inspection', () => {
  const known = [...taken, 'officers', 'signings', 'isInspComplete']
  expect(Object.keys(newChecklist).filter((name) => !known.includes(name))).toEqual([])
})

const sources = import.meta.glob<string>(['/src/**/*.{vue,ts}', '!/src/api/**', '!/src/**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

test('the app knows every field that a request can have', () => {
  const words = new Set(Object.values(sources).join('\n').match(/\w+/g))
  /** Only other clients send them, or their names are put together. */
  const others =
    /^(signType|lawUserNameStr|noticeDate|gender|unionId|\w+New|(organization|legal|office)(Opinion|Time))$/
  const unknown = taken.filter((name) => !words.has(name.split('.').at(-1)!) && !others.test(name))
  expect(unknown).toEqual([])
})
