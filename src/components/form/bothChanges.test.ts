import { expect, test } from 'vitest'
import { mergeChanges } from './bothChanges'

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
  // `card` isn't named here as a list of files, so the officer's text replaces the colleague's as a whole.
  const fields = [
    { key: 'images', label: '照片', listsFiles: true },
    { key: 'name', label: '名称' },
  ]
  expect(mergeChanges(mine, before, theirs, fields).record).toEqual({
    place: '西街',
    name: '乙 ',
    rows: [{ name: '西仓库' }, yard, shop],
    images: 'b,d,c',
    card: 'd,b',
    order: [2, 1],
  })
})

test('a row is the same with an id, a time or an empty field added; an officer or act, with any field added', () => {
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
  expect(mergeChanges<object>(mine, before, theirs).record).toEqual(mine)
})

test('a thing that both changed stands in its list once, as the officer wrote it, and he can be told', () => {
  const row = ({ name, number }: { name: string; number: string }) => name + number
  const rows = (text: string) => text.split(' ').map((one) => ({ name: one[0], number: one.slice(1) }))
  const cases = [
    // The rows as they were, the colleague's, the officer's, those that are saved, and what he is asked about.
    // Each row is written as one sign for its name and then its number.
    ['院1 东1 店1', '院1 东5 店2 西1', '东7 店2', '东7 店2 西1', '东5'],
    // A row that one officer removed stays if the other one has changed it.
    ['东1 西1', '东1 北1', '东1 西7', '东1 西7 北1', ''],
    ['东1 西1', '东1 西5', '东1', '东1 西5', ''],
    ['东1 西1', '西5', '东1 西7', '西7', '西5'],
    // Rows that say the same are told apart by their places.
    ['东1 东1', '东5 东1', '东1 东7', '东5 东7', ''],
    // Goods of one name differ in their batch.
    ['院1', '院1 东5', '院1 东7', '院1 东7 东5', ''],
    ['院1', '院1 东5', '院1 东5', '院1 东5', ''],
    ['东1 东2', '东1 东5', '东2', '东5', ''],
    ['东1 东2', '东2', '东1 东2 东3', '东2 东3', ''],
  ]
  for (const [before, theirs, mine, saved, askedAbout] of cases) {
    const versions = [mine, before, theirs].map((text) => ({ rows: rows(text) })) as [object, object, object]
    const { record, conflicts } = mergeChanges(...versions, [{ key: 'rows', label: '列表', rowText: row }])
    expect(record).toEqual({ rows: rows(saved) })
    expect(conflicts.map(({ shown }) => shown?.(undefined as never, record)).join()).toBe(askedAbout)
  }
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
  const { record, merged, conflicts } = mergeChanges(mine, before, theirs, fields)
  expect(record).toEqual({ ...mine, facts: '甲写的\n乙写的' })
  expect([merged, conflicts].map((list) => list.map(({ key }) => key))).toEqual([['facts'], ['address']])
})

test('what a colleague struck out doesn’t come back unseen, and what both only added stands there once', () => {
  const fields = [{ key: 'facts', label: '事实', kind: 'multiline' }]
  const both = (before: string, theirs: string, mine: string) => {
    const { record, merged } = mergeChanges({ facts: mine }, { facts: before }, { facts: theirs }, fields)
    return [record.facts, merged.length]
  }
  expect(both('购进。知假。', '购进。', '购进。知假。三百公斤。')).toEqual([
    '购进。\n购进。知假。三百公斤。',
    1,
  ])
  // The officer has struck out only one of the two sentences that his colleague has.
  expect(both('甲。乙。丙。', '甲。', '甲。乙。')).toEqual(['甲。\n甲。乙。', 1])
  expect(both('购进。', '', '购进。三百公斤。')).toEqual(['购进。三百公斤。', 1])
  // The officer has written into the words that his colleague has struck out.
  expect(both('有农药三袋', '有农药', '有农药共三袋')).toEqual(['有农药\n有农药共三袋', 1])
  // Both have struck out the same sentence.
  expect(both('甲。乙。', '甲。', '甲。丙。')).toEqual(['甲。丙。', 0])
  // A save of the officer's own got no answer, and he has written on since.
  expect(both('标签上没有证号。', '标签没有证号。', '标签没有证号。上午拍照。')).toEqual([
    '标签没有证号。上午拍照。',
    0,
  ])
  expect(both('原来。', '原来。甲。', '原来。乙。')).toEqual(['原来。甲。\n乙。', 1])
  expect(both('原来。', '原来。甲。', '原来。甲。乙。')).toEqual(['原来。甲。乙。', 0])
  expect(both('原来。', '原来。甲。乙。', '原来。甲。')).toEqual(['原来。甲。乙。', 1])
  expect(both('甲卖。', '甲卖。乙卖。', '甲买。甲卖。')).toEqual(['甲卖。乙卖。\n甲买。', 1])
  // No part of a sentence stands alone, or for the whole.
  expect(both('他知情。', '他知情。甲。', '他不知情。')).toEqual(['他知情。甲。\n他不知情。', 1])
  expect(both('', '知情。', '不知情。')).toEqual(['知情。\n不知情。', 1])
})
