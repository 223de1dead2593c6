import { expect, test } from 'vitest'
import { normalizeAnswer, type AnswerShapes } from './normalizeAnswer'

test('lists that a service leaves out are empty, and a record that is gone is no success', () => {
  // A number is the index of a record's type in `records`.
  const shapes: AnswerShapes = {
    operations: {
      'GET /page': 0,
      'GET /record': 1,
      'GET /offer?': 1,
      'POST /record': 1,
      'GET /search': 2,
      'GET /counts': 3,
      'GET /task': 4,
      'GET /firstValues': 5,
    },
    records: [
      { records: [1], total: 'n', 'pages?': 'n' },
      { id: 't', lines: ['t'] },
      { todoPage: 0, foundPage: 0 },
      { total: 'n' },
      { type: 'n', 'record?': 1 },
      { 'name?': 't' },
    ],
  }
  const reply = (path: string, data: unknown, method: 'GET' | 'POST' = 'GET') =>
    normalizeAnswer({ method, path, travel: 'query' }, { code: 'S0000', data }, shapes)
  const answered = (path: string, data: unknown) => reply(path, data).data
  expect(answered('/page', null)).toEqual({ records: [] })
  expect(answered('/search', null)).toEqual({ todoPage: { records: [] }, foundPage: { records: [] } })
  expect(reply('/record', null)).toEqual({ failed: true })
  expect(reply('/task', null)).toEqual({ failed: true })
  // There may be nothing where the operation's type allows for it, for a record of figures alone or without required
  // fields, and after a save.
  const none = [
    reply('/offer', null),
    reply('/counts', null),
    reply('/firstValues', null),
    reply('/record', null, 'POST'),
  ]
  expect(none).toEqual(none.map(() => ({ code: 'S0000', data: null })))
  expect(answered('/record', { id: 7 })).toEqual({ id: '7', lines: [] })
})
