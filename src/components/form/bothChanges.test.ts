import { expect, test } from 'vitest'
import { mergeChanges } from './bothChanges'

test('a record has the changes of both officers', () => {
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

test('a colleague’s row counts as the same, whatever ids, times and empty fields the back end has put into it', () => {
  const [first, second, third] = ['1', '2', '3'].map((userId) => ({ userId, isCreateUser: 0 }))
  const [store, yard] = ['东仓库', '院子'].map((name) => ({ name, remark: '' }))
  const stored = (id: number, row: object) => ({
    ...row,
    id,
    remark: null,
    createTime: `2026-12-24 10:0${id}`,
  })
  // An officer or an act is known by its id alone, whatever else its row says.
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

test('a row that both officers changed has the words of the one who saves, and he can read what they replace', () => {
  const rowText = ({ name, number }: { name: string; number: string }) => name + number
  /** Reads rows from a text: each is written as one sign for its name and then its number. */
  const rowsIn = (text: string) => text.split(' ').map((one) => ({ name: one[0], number: one.slice(1) }))
  const cases = [
    {
      before: '院1 东1 店1',
      theirs: '院1 东5 店2 西1',
      mine: '东7 店2',
      saved: '东7 店2 西1',
      replaced: '东5',
    },
    // A row that one officer removed stays if the other one has changed it.
    { before: '东1 西1', theirs: '东1 北1', mine: '东1 西7', saved: '东1 西7 北1', replaced: '' },
    { before: '东1 西1', theirs: '东1 西5', mine: '东1', saved: '东1 西5', replaced: '' },
    { before: '东1 西1', theirs: '西5', mine: '东1 西7', saved: '西7', replaced: '西5' },
    // Rows that say the same are told apart by their places.
    { before: '东1 东1', theirs: '东5 东1', mine: '东1 东7', saved: '东5 东7', replaced: '' },
    // Goods of one name differ in their batch.
    { before: '院1', theirs: '院1 东5', mine: '院1 东7', saved: '院1 东7 东5', replaced: '' },
    // Both officers have added the same row.
    { before: '院1', theirs: '院1 东5', mine: '院1 东5', saved: '院1 东5', replaced: '' },
    // One officer has removed a row. The other one has changed or added another row of the same name.
    { before: '东1 东2', theirs: '东1 东5', mine: '东2', saved: '东5', replaced: '' },
    { before: '东1 东2', theirs: '东2', mine: '东1 东2 东3', saved: '东2 东3', replaced: '' },
  ]
  for (const { before, theirs, mine, saved, replaced } of cases) {
    const { record, conflicts } = mergeChanges<object>(
      { rows: rowsIn(mine) },
      { rows: rowsIn(before) },
      { rows: rowsIn(theirs) },
      [{ key: 'rows', label: '列表', rowText }],
    )
    expect(record).toEqual({ rows: rowsIn(saved) })
    // For a list, `shown` answers the colleague's replaced rows, whatever value it is given.
    const replacedRows = conflicts.map(({ shown }) => shown?.(undefined as never, record))
    expect(replacedRows.join()).toBe(replaced)
  }
})

test('a long text has the words of both officers; a short one has those of the officer who saves, as a conflict', () => {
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
  expect(merged.map(({ key }) => key)).toEqual(['facts'])
  // Both officers wrote the same `number`. The colleague only emptied `phone`, and `code` isn't among the fields.
  expect(conflicts.map(({ key }) => key)).toEqual(['address'])
})

test('the officer is asked about a picked option or a period that a colleague changed, but not about an amount of 0', () => {
  const fields = [
    { key: 'vehicle', label: '拖拉机类型', countsAsWhole: true },
    { key: 'period', label: '有效期限', countsAsWhole: true },
    { key: 'issued', label: '发证期间', countsAsWhole: true },
    { key: 'amount', label: '金额' },
  ]
  const before = {
    vehicle: 1,
    period: ['2022-06-01', '2028-06-01'],
    issued: ['2022-01-01', '2022-03-01'],
    amount: '',
  }
  const mine = {
    vehicle: 2,
    period: ['2022-06-01', '2030-01-01'],
    issued: ['2022-01-01', '2022-02-01'],
    amount: 5,
  }
  const theirs = { vehicle: 0, period: ['2021-06-01', '2028-06-01'], issued: '', amount: 0 }
  const { record, conflicts } = mergeChanges<object>(mine, before, theirs, fields)
  expect(record).toEqual(mine)
  expect(conflicts.map(({ key }) => key)).toEqual(['vehicle', 'period'])
})

test('words that a colleague struck out come back only if the officer has to read them, and common sentences stand once', () => {
  const fields = [{ key: 'facts', label: '事实', kind: 'multiline' }]
  /** With `toRead`, the officer has to read the merged text before he saves it. */
  const cases = [
    {
      before: '购进。知假。',
      theirs: '购进。',
      mine: '购进。知假。三百公斤。',
      saved: '购进。\n购进。知假。三百公斤。',
      toRead: true,
    },
    // The colleague has struck out two sentences, the officer only one of them.
    { before: '甲。乙。丙。', theirs: '甲。', mine: '甲。乙。', saved: '甲。\n甲。乙。', toRead: true },
    { before: '购进。', theirs: '', mine: '购进。三百公斤。', saved: '购进。三百公斤。', toRead: true },
    // The officer has written into the words that his colleague has struck out.
    {
      before: '有农药三袋',
      theirs: '有农药',
      mine: '有农药共三袋',
      saved: '有农药\n有农药共三袋',
      toRead: true,
    },
    // Both have struck out the same sentence.
    { before: '甲。乙。', theirs: '甲。', mine: '甲。丙。', saved: '甲。丙。', toRead: false },
    // What looks like a colleague's text was saved by the officer himself, but the answer was lost. He has written on
    // since.
    {
      before: '标签上没有证号。',
      theirs: '标签没有证号。',
      mine: '标签没有证号。上午拍照。',
      saved: '标签没有证号。上午拍照。',
      toRead: false,
    },
    // Both have added sentences.
    { before: '原来。', theirs: '原来。甲。', mine: '原来。乙。', saved: '原来。甲。\n乙。', toRead: true },
    {
      before: '原来。',
      theirs: '原来。甲。',
      mine: '原来。甲。乙。',
      saved: '原来。甲。乙。',
      toRead: false,
    },
    { before: '原来。', theirs: '原来。甲。乙。', mine: '原来。甲。', saved: '原来。甲。乙。', toRead: true },
    {
      before: '甲卖。',
      theirs: '甲卖。乙卖。',
      mine: '甲买。甲卖。',
      saved: '甲卖。乙卖。\n甲买。',
      toRead: true,
    },
    // Sentences are compared as a whole: "不知情" has the letters of "知情", but says the opposite.
    {
      before: '他知情。',
      theirs: '他知情。甲。',
      mine: '他不知情。',
      saved: '他知情。甲。\n他不知情。',
      toRead: true,
    },
    { before: '', theirs: '知情。', mine: '不知情。', saved: '知情。\n不知情。', toRead: true },
  ]
  for (const { before, theirs, mine, saved, toRead } of cases) {
    const { record, merged } = mergeChanges({ facts: mine }, { facts: before }, { facts: theirs }, fields)
    expect({ saved: record.facts, toRead: merged.length > 0 }).toEqual({ saved, toRead })
  }
})
