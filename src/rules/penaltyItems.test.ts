import { expect, it } from 'vitest'
import { UNIT } from './checkObject'
import { nextItem, penaltyItems } from './penaltyItems'

const newCase = {
  caseNo: '',
  personList: [{ userName: '陆耕原' }],
  gpOnsiteObject: { enterpriseNature: UNIT, unitName: '利民农资', personName: '', personUsername: '' },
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

const violationItems = ['违法行为', '违法事实', '处罚依据及内容']
const PAPER = '当场行政处罚决定书'

it.each<[title: string, change: Partial<typeof newCase>, passedOver: string[], from: string, next: string]>([
  ['with one officer, the officers are still to be chosen', {}, ['当事人'], '案号', '执法人员'],
  ['with two officers, their item is passed over', twoOfficers, ['执法人员', '当事人'], '案号', '违法行为'],
  [
    'who goes on is led past all items that are filled',
    { ...twoOfficers, ...violation },
    ['执法人员', '当事人', ...violationItems],
    '违法行为',
    '告知事项',
  ],
  [
    'after all others the officer is led to the paper',
    { ...violation, informMatter: '告知', punishLocation: '东篱' },
    ['当事人', ...violationItems, '告知事项', '处罚地点'],
    '处罚依据及内容',
    PAPER,
  ],
  ['he is led to the paper even if it is signed', { litigantSign: 'a.png' }, ['当事人'], '处罚地点', PAPER],
])('%s', (_, change, passedOver, from, next) => {
  const items = penaltyItems({ ...newCase, ...change })
  const labelled = (label: string) => items.find((item) => item.label === label)!.name
  expect(items.filter((item) => item.filled && item.name !== 'paper').map((item) => item.label)).toEqual(
    passedOver,
  )
  expect(nextItem(items, labelled(from))).toBe(labelled(next))
})

it('an item shows what is filled in, or else what the officer has to do', () => {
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
