import { expect, test } from 'vitest'
import { levelMark } from './marks'

const departments = [
  { id: '11', name: '综合科', peopleCount: 2 },
  { id: '12', name: '新设科', peopleCount: 0 },
]
const ann = { id: '1', name: '安', parentIds: '1,11' }
const bo = { id: '2', name: '博', parentIds: '1,11,111' }
const chief = { id: '3', name: '长', parentIds: '1' }
const guest = { id: '9', name: '客' }

test.each([
  [[], 'none'],
  [[guest], 'none'],
  [[ann], 'partly'],
  [[ann, bo], 'partly'],
  [[ann, bo, chief], 'ticked'],
  [[guest, chief, bo, ann], 'ticked'],
])('a level with %j chosen shows %s', (chosen, mark) => {
  expect(levelMark(departments, [chief], chosen)).toBe(mark)
})

test('a level without anybody is not chosen', () => expect(levelMark([], [], [ann])).toBe('none'))
