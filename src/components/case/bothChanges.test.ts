import { expect, test } from 'vitest'
import { withBoth } from './bothChanges'

test('what two officers changed in one record stands in it', () => {
  const [store, yard, shop] = [{ name: '东仓库' }, { name: '院子' }, { name: '门市部' }]
  const before = { place: '东街', name: '甲', rows: [store, yard], images: 'a,b', card: 'a,b', order: [1, 2] }
  const theirs = { ...before, place: '西街', rows: [store, yard, shop], images: 'b,c', card: 'c,b' }
  const mine = {
    ...before,
    name: '乙 ',
    rows: [{ name: '西仓库' }, yard],
    images: 'a,b,d',
    card: 'd,b',
    order: [2, 1],
  }
  expect(withBoth(mine, before, theirs, ['images'])).toEqual({
    place: '西街',
    name: '乙 ',
    rows: [yard, shop, { name: '西仓库' }],
    images: 'b,c,d',
    card: 'd,b',
    order: [2, 1],
  })
})
