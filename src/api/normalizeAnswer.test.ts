import { expect, test } from 'vitest'
import { normalizeAnswer, type AnswerShapes } from './normalizeAnswer'

/**
 * Codes as `Shape` explains them: "t" is a text, "n" a number. A figure such as 1 is a record, by the index of its type
 * in `records`. A "?" stands behind what may be missing: a field, or the whole answer of an operation.
 */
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
/** What the app gets if a back end answers `data`, as a success. */
const normalized = (method: 'GET' | 'POST', path: string, data: unknown) =>
  normalizeAnswer({ method, path, travel: 'query' }, { code: 'S0000', data }, shapes)

test.each([
  ['a missing page has no rows', '/page', null, { records: [] }],
  ['missing pages have no rows', '/search', null, { todoPage: { records: [] }, foundPage: { records: [] } }],
  ['a record gets its missing list, and its id as a text', '/record', { id: 7 }, { id: '7', lines: [] }],
])('%s', (_, path, data, expected) => expect(normalized('GET', path, data).data).toEqual(expected))

// A task requires only a number, but it isn't a record of figures alone.
test.each(['/record', '/task'])('a record that is gone is a failure: %s', (path) =>
  expect(normalized('GET', path, null)).toEqual({ failed: true }),
)

test.each([
  ['where the type of the operation allows for it', 'GET', '/offer'],
  ['for a record of figures alone', 'GET', '/counts'],
  ['for a record without required fields', 'GET', '/firstValues'],
  ['after a save', 'POST', '/record'],
] as const)('no answer is a success %s', (_, method, path) =>
  expect(normalized(method, path, null)).toEqual({ code: 'S0000', data: null }),
)
