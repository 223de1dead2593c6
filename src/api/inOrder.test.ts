import { expect, test } from 'vitest'
import { ordered, type AnswerShapes } from './inOrder'

test('lists that a service leaves out are empty, and a record that it leaves out is none', () => {
  const shapes: AnswerShapes = {
    operations: { 'GET /page': 0, 'GET /record': 1, 'GET /search': 2 },
    records: [
      { records: [1], total: 'n', 'pages?': 'n' },
      { id: 't', lines: ['t'] },
      { todoPage: 0, foundPage: 0 },
    ],
  }
  const answered = (path: string, data: unknown) =>
    ordered({ method: 'GET', path, travel: 'query' }, { code: 'S0000', data }, shapes).data
  expect(answered('/page', null)).toEqual({ records: [] })
  expect(answered('/search', null)).toEqual({ todoPage: { records: [] }, foundPage: { records: [] } })
  expect(answered('/record', null)).toBeNull()
  expect(answered('/record', { id: 7 })).toEqual({ id: '7', lines: [] })
})
