/*
 * Checks which penalties and fields an officer reads in a case report. `shownTexts` runs a form
 * through `sectionsOf` and `fieldText` and collects the texts by label, so the expectations depend
 * neither on the sections nor on their order.
 */
import { expect, it } from 'vitest'
import { fieldText } from '@/components/lookup/kinds'
import { penaltyLines, sectionsOf } from './form'

// The second row has zero as a number and as a text, and a blank property; none of them may leave
// a line.
it.each([
  [{ isWarning: '1', fineAmount: 200 }, ['✓ 警告', '✓ 罚款 200元']],
  [{ isWarning: 0, fineAmount: 0, illegalGains: '0', illegalProperty: ' ' }, []],
  [{ illegalGains: 80.5, illegalProperty: '农药3瓶' }, ['✓ 没收违法所得 80.5元', '✓ 没收非法财物 农药3瓶']],
])('a report with %j shows the penalties %j', (form, lines) => {
  expect(penaltyLines(form)).toEqual(lines)
})

function shownTexts(form: object) {
  const lawTypes = [{ code: '2', lawTypeId: '102', fullName: '农药', shortName: '农药' }]
  const fields = sectionsOf(form, lawTypes).flatMap((section) => section.fields)
  return Object.fromEntries(fields.map((field) => [field.label, fieldText(field, form)]))
}

it('the officer reads words for codes, whether these come as numbers or texts', () => {
  const closedCase = {
    isComplete: '1',
    clueSources: '3',
    lawTypeCode: '2',
    punishProcedure: 2,
    isTransferSecurity: '1',
  }
  expect(shownTexts(closedCase)).toMatchObject({
    案件类别: '农药',
    线索来源: '市长热线',
    处罚程序: '一般',
    是否移送公安机关: '是',
  })
  // 9 lies past the five known sources, and 77 matches no law type.
  const unknownCodes = { clueSources: 9, lawTypeCode: '77' }
  expect(shownTexts(unknownCodes)).toMatchObject({ 案件类别: '', 线索来源: '' })
})

it('the report of an open case shows no penalty yet', () => {
  const texts = shownTexts({ isComplete: 0 })
  expect(texts).toMatchObject({ 是否结案: '否' })
  expect(texts).not.toHaveProperty('处罚程序')
})
