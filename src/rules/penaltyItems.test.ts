import { expect, it } from 'vitest'
import { nextItemIndex, penaltyItems } from './penaltyItems'

const newCase = {
  caseNo: '',
  personList: [{ userName: '陆耕原' }],
  gpOnsiteObject: { enterpriseNature: 2, unitName: '利民农资', personName: '', personUsername: '' },
  lawEhaviorId: '',
  lawEhaviorName: '',
  illegalDesc: '',
  clauseBasis: '',
  informMatter: '',
  punishLocation: '',
  litigantSign: '',
}
const violation = { lawEhaviorId: '1', lawEhaviorName: '未建台账', illegalDesc: '事实', clauseBasis: '依据' }
const twoOfficers = { personList: [{ userName: '陆耕原' }, { userName: '石耕野' }] }

// `done` has a 1 for each item that is done. `next` is the item to which the officer is led from the item `from`.
it.each<[title: string, change: Partial<typeof newCase>, done: string, from: number, next: number]>([
  ['a new case has its party', {}, '001000000', 0, 1],
  ['two officers are enough', twoOfficers, '011000000', 0, 3],
  ['what is done is passed over', { ...twoOfficers, ...violation }, '011111000', 3, 6],
  ['the paper comes last', { ...violation, informMatter: '告知', punishLocation: '东篱' }, '001111110', 5, 8],
  ['even a signed paper is never done', { litigantSign: 'a.png' }, '001000000', 7, 8],
])('%s', (_, change, done, from, next) => {
  const items = penaltyItems({ ...newCase, ...change })
  expect(items.map((item) => Number(item.done)).join('')).toBe(done)
  expect(nextItemIndex(items, from)).toBe(next)
})

it('shows what each item holds, or asks for it', () => {
  const texts = penaltyItems({ ...newCase, ...twoOfficers, litigantSign: 'a.png' }).map((item) => item.text)
  expect(texts).toEqual([
    '请维护案号',
    '陆耕原,石耕野',
    '利民农资',
    '请选择违法行为',
    '请输入违法事实',
    '请输入处罚依据及内容',
    '请输入告知事项',
    '请输入处罚地点',
    '已签字确认',
  ])
})
