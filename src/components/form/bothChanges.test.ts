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
  const fields = [
    { key: 'images', label: '照片', adds: true },
    { key: 'name', label: '名称' },
  ]
  expect(withBoth(mine, before, theirs, fields).record).toEqual({
    place: '西街',
    name: '乙 ',
    rows: [{ name: '西仓库' }, yard, shop],
    images: 'b,d,c',
    card: 'd,b',
    order: [2, 1],
  })
})

test('a row that the back end answers with more is the one that was typed or chosen', () => {
  const [first, second, third] = ['1', '2', '3'].map((userId) => ({ userId, isCreateUser: 0 }))
  const [store, yard] = ['东仓库', '院子'].map((name) => ({ name, remark: '' }))
  const stored = (id: number, row: object) => ({
    ...row,
    id,
    remark: null,
    createTime: `2026-12-24 10:0${id}`,
  })
  const act = { lawEhaviorId: '1', lawEhaviorName: '未建台账' }
  const before = { rows: [stored(1, store)], officers: [first, second], acts: [] }
  const mine = { rows: [yard], officers: [second, third], acts: [act] }
  const theirs = {
    rows: [stored(2, store), stored(3, yard)],
    officers: [first, second, { ...third, isCreateUser: 1 }],
    acts: [{ ...act, lawTypeCode: '2' }],
  }
  expect(withBoth<object>(mine, before, theirs).record).toEqual(mine)
})

test('a row that both changed stands in the list once, as the officer wrote it, and he can be told', () => {
  const goods = (name: string, number: number) => ({ name, number })
  const [yard, store, shop] = [goods('院子', 1), goods('东仓库', 1), goods('门市部', 1)]
  const before = { rows: [yard, store, shop] }
  const theirs = { rows: [yard, goods('东仓库', 5), goods('门市部', 2), goods('西仓库', 1)] }
  const mine = { rows: [goods('东仓库', 7), goods('门市部', 2)] }
  const row = ({ name, number }: typeof yard) => name + number
  const { record, alone } = withBoth(mine, before, theirs, [{ key: 'rows', label: '列表', row }])
  expect(record.rows).toEqual([...mine.rows, goods('西仓库', 1)])
  expect(alone.map(({ shown }) => shown?.(undefined as never, theirs))).toEqual(['东仓库5'])
})

test('where both wrote one text it holds both; where it has no room, the officer’s alone, and he can be told', () => {
  const fields = [
    { key: 'facts', label: '事实', kind: 'multiline' },
    { key: 'remark', label: '备注', kind: 'multiline' },
    { key: 'address', label: '地址' },
    { key: 'number', label: '编号' },
    { key: 'phone', label: '电话' },
  ]
  const before = { facts: '', remark: '旧', address: '东街', number: '1', phone: '1', code: '' }
  const theirs = { facts: '甲写的', remark: '甲写的', address: '西街', number: '2', phone: '', code: '2' }
  const mine = {
    facts: '乙写的',
    remark: '甲写的，乙续写',
    address: '南街',
    number: '2 ',
    phone: '2',
    code: '3',
  }
  const { record, together, alone } = withBoth(mine, before, theirs, fields)
  expect(record).toEqual({ ...mine, facts: '甲写的\n乙写的' })
  expect([together, alone].map((list) => list.map(({ key }) => key))).toEqual([['facts'], ['address']])
})
