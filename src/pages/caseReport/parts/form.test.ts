import { expect, it } from 'vitest'
import { fieldText } from '@/components/lookup/kinds'
import { penaltyLines, sectionsOf } from './form'

it.each([
  [{ isWarning: '1', fineAmount: 200 }, ['✓ 警告', '✓ 罚款 200元']],
  [{ isWarning: 0, fineAmount: 0, illegalGains: '0', illegalProperty: ' ' }, []],
  [{ illegalGains: 80.5, illegalProperty: '农药3瓶' }, ['✓ 没收违法所得 80.5元', '✓ 没收非法财物 农药3瓶']],
])('%j is read as %j', (form, lines) => {
  expect(penaltyLines(form)).toEqual(lines)
})

it('codes are read whether they come as numbers or texts, and an open case has no penalty yet', () => {
  const types = [{ code: '2', lawTypeId: '102', fullName: '农药', shortName: '农药' }]
  const form = {
    isComplete: '1',
    clueSources: '3',
    lawTypeCode: '2',
    punishProcedure: 2,
    isTransferSecurity: '1',
  }
  const shown = (record: object) =>
    Object.fromEntries(
      sectionsOf(record, types).flatMap(({ fields }) =>
        fields.map((one) => [one.label, fieldText(one, record)]),
      ),
    )
  expect(shown(form)).toMatchObject({
    案件类别: '农药',
    线索来源: '市长热线',
    处罚程序: '一般',
    是否移送公安机关: '是',
  })
  const open = shown({ isComplete: 0, clueSources: 9, lawTypeCode: '77' })
  expect(open).toMatchObject({ 案件类别: '', 线索来源: '', 是否结案: '否' })
  expect(open).not.toHaveProperty('处罚程序')
})
