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
    rows: [{ name: '西仓库' }, yard, shop],
    images: 'b,d,c',
    card: 'd,b',
    order: [2, 1],
  })
})

test('a row that came back from the back end is the one that was typed', () => {
  const [first, second, third] = ['1', '2', '3'].map((userId) => ({ userId, isCreateUser: 0 }))
  const [store, yard] = ['东仓库', '院子'].map((name) => ({ name, remark: '' }))
  const stored = (id: number, row: object) => ({
    ...row,
    id,
    remark: null,
    createTime: `2026-12-24 10:0${id}`,
  })
  const before = { rows: [stored(1, store)], officers: [first, second] }
  const mine = { rows: [yard], officers: [second, third] }
  const theirs = {
    rows: [stored(2, store), stored(3, yard)],
    officers: [first, second, { ...third, isCreateUser: 1 }],
  }
  expect(withBoth<object>(mine, before, theirs)).toEqual(mine)
})
