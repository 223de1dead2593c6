/*
 * Runs `levelMark` on one level, with a department of two, an empty department and a person
 * outside both, for different choices of people.
 */
import { expect, test } from 'vitest'
import { levelMark } from './marks'

const LEVEL = '1'
const DEPARTMENT = '11'
const PART_OF_DEPARTMENT = '111'
/**
 * The empty department must be left out: `markOf(0, 0)` is 'none', which would turn "everybody"
 * into 'partly'.
 */
const departments = [
  { id: DEPARTMENT, name: '综合科', peopleCount: 2 },
  { id: '12', name: '新设科', peopleCount: 0 },
]
const ann = { id: '1', name: '安', parentIds: `${LEVEL},${DEPARTMENT}` }
/**
 * Counts for department 11 through the middle id, so with `ann` it has 2 of 2.
 */
const bo = { id: '2', name: '博', parentIds: `${LEVEL},${DEPARTMENT},${PART_OF_DEPARTMENT}` }
/** Stands beside the departments, in none of them. */
const chief = { id: '3', name: '长', parentIds: LEVEL }
const stranger = { id: '9', name: '客' }

test.each([
  { who: 'nobody', chosen: [], mark: 'none' },
  { who: 'somebody from elsewhere', chosen: [stranger], mark: 'none' },
  { who: 'one of a department', chosen: [ann], mark: 'partly' },
  { who: 'a whole department, but not the chief', chosen: [ann, bo], mark: 'partly' },
  { who: 'everybody', chosen: [ann, bo, chief], mark: 'ticked' },
  { who: 'everybody, and somebody from elsewhere', chosen: [stranger, chief, bo, ann], mark: 'ticked' },
])('with $who chosen, “全选” of the level is $mark', ({ chosen, mark }) => {
  expect(levelMark(departments, [chief], chosen)).toBe(mark)
})

// Without entries `every` is true for both tests, so 'none' has to be tested before 'ticked'.
test('“全选” of a level without anybody isn’t ticked', () => expect(levelMark([], [], [ann])).toBe('none'))
