import { expect, test } from 'vitest'
import { answered } from './answer'
import { createServer } from './server'
import { declared } from './shapes'

test('every declared operation is answered once, and none is declared twice', async () => {
  await createServer()
  const named = ({ operation }: { operation: { method: string; path: string } }) =>
    `${operation.method} ${operation.path}`
  const wanted = declared.map(named)
  const answers = answered.map(named)
  expect(wanted.length).toBeGreaterThan(300)
  expect(wanted.filter((one) => !answers.includes(one))).toEqual([])
  expect(answers.filter((one) => !wanted.includes(one))).toEqual([])
  expect(wanted.filter((one, i) => wanted.indexOf(one) !== i)).toEqual([])
})
