/*
 * Checks, in px, how the tiles of a four-column grid lie, which step a dragged tile takes and how
 * a list is reordered. The layout and drag cases share `homes`, computed for nine tiles in a 390
 * px window.
 */
import { expect, test } from 'vitest'
import { fittingSize, moveItem, slots, nextIndex } from './slots'

const size = { width: 82, height: 78 }
const homes = slots(9, size, 390)

test('tiles lie in four columns, further apart on wide windows', () => {
  expect(homes.slice(0, 5)).toEqual([
    { left: 1, top: 0 },
    { left: 94, top: 0 },
    { left: 187, top: 0 },
    { left: 280, top: 0 },
    { left: 1, top: 88 },
  ])
  expect(slots(2, size, 800)[1]).toEqual({ left: 144, top: 0 })
})

test('on a narrow screen the fourth column stays in view', () => {
  expect(fittingSize(size, 362, 390)).toEqual(size)
  // The gaps take 34 of the 292 px, so a tile is floor(258 / 4) = 64 wide and the fourth ends at
  // 226 + 64 = 290.
  const { width } = fittingSize(size, 292, 320)
  expect(slots(4, { width, height: 78 }, 320)[3].left + width).toBeLessThanOrEqual(292)
})

// From index 0 a step right needs a left of 1 + 82 + 11 = 94, and it is tried before a step down.
test.each([
  ['right, however far down', 0, { left: 94, top: 300 }, 1],
  ['not far enough', 0, { left: 93, top: 0 }, undefined],
  ['never right from the end of a row', 3, { left: 400, top: 0 }, undefined],
  ['left', 1, { left: 10, top: 5 }, 0],
  ['down', 2, { left: 187, top: 89 }, 6],
  ['down past the end', 6, { left: 187, top: 177 }, 8],
  ['never down from the eighth place, as there is no twelfth', 7, { left: 280, top: 400 }, undefined],
  ['up', 5, { left: 94, top: -1 }, 1],
])('%s', (_, index, draggedTo, newIndex) => {
  expect(nextIndex(index, draggedTo, homes, 9, size)).toBe(newIndex)
})

test('no item is lost on the way', () => {
  const list = [...'abcdef']
  moveItem(list, 2, 5)
  expect(list.join('')).toBe('abdefc')
  moveItem(list, 0, 1)
  expect(list.join('')).toBe('badefc')
})
