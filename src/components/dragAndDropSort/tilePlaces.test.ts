/*
 * Pins the px arithmetic of a sortable grid of four columns, the thresholds at which a dragged
 * tile changes its index, and the reordering of the list.
 */
import { expect, test } from 'vitest'
import { fittingSize, moveItem, tilePlaces, nextIndex } from './tilePlaces'

const size = { width: 82, height: 78 }
const homes = tilePlaces(9, size, 390)

test('tiles lie in four columns, further apart on wide windows', () => {
  expect(homes.slice(0, 5)).toEqual([
    { left: 1, top: 0 },
    { left: 94, top: 0 },
    { left: 187, top: 0 },
    { left: 280, top: 0 },
    { left: 1, top: 88 },
  ])
  // Above a window width of 450 each gap grows by 50, so the second column begins at 82 + 11 + 50
  // + 1 = 144.
  expect(tilePlaces(2, size, 800)[1]).toEqual({ left: 144, top: 0 })
})

test('on a narrow screen the fourth column stays in view', () => {
  const wide = { window: 390, grid: 362 }
  expect(fittingSize(size, wide.grid, wide.window)).toEqual(size)
  const narrow = { window: 320, grid: 292 }
  const fitting = fittingSize(size, narrow.grid, narrow.window)
  const fourth = tilePlaces(4, fitting, narrow.window)[3]
  expect(fourth.left + fitting.width).toBeLessThanOrEqual(narrow.grid)
})

// Several cases lie one pixel past a threshold. Index 6 moves down once its top exceeds 88 + 78 +
// 10 = 176, and min(6 + 4, 8) gives 8. Index 5 moves up below 88 - 78 - 10 = 0.
test.each([
  ['one place right, however far down it is', 0, { left: 94, top: 300 }, 1],
  ['not yet, a pixel before that', 0, { left: 93, top: 0 }, undefined],
  ['never right from the end of a row', 3, { left: 400, top: 0 }, undefined],
  ['one place left', 1, { left: 10, top: 5 }, 0],
  ['one row down', 2, { left: 187, top: 89 }, 6],
  ['to the last place, if the row below ends before', 6, { left: 187, top: 177 }, 8],
  [
    'never down from the eighth place, not even to the last one: even a full grid, of eleven tiles, has none below it',
    7,
    { left: 280, top: 400 },
    undefined,
  ],
  ['one row up', 5, { left: 94, top: -1 }, 1],
])('a dragged tile moves: %s', (_, index, draggedTo, newIndex) => {
  expect(nextIndex(index, draggedTo, homes, 9, size)).toBe(newIndex)
})

test('an item that moves to another place pushes those between along, and none is lost', () => {
  const list = [...'abcdef']
  // The target index counts after the removal: "abdef" takes the c at 5, its end.
  moveItem(list, 2, 5)
  expect(list.join('')).toBe('abdefc')
  moveItem(list, 0, 1)
  expect(list.join('')).toBe('badefc')
})
