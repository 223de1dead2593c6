import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as tool from './dataTool'
import { formatTime } from './timeTool'
import { validate } from './validate'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 9, 7, 0) }))
afterEach(() => void vi.useRealTimers())

test.each([
  [tool.isEmpty('　 '), true],
  [tool.isEmpty('0'), false],
  [tool.isEmpty([]), true],
  [tool.noCheck('12-3', true).show, false],
  [tool.noCheck('012-3', true).showMsg, '案号必须为正整数-正整数'],
  [tool.noCheck('12-3').showMsg, '案号必须为正整数'],
  [tool.noCheck('1234567').show, true],
  [tool.nameSecret('陈立'), '陈*'],
  [tool.nameSecret('欧阳立农'), '欧**农'],
  [tool.phoneStar('13800000001'), '138****0001'],
  [tool.phoneStar('0839-3261234'), '0839-****234'],
  [tool.phoneStar('028-83261234'), '028-****1234'],
  [tool.idCardStar('510802199001011234'), '5108**********234'],
  [tool.checkTel('0839-3261234-12'), true],
  [tool.isNumber('0012').number, '12'],
  [tool.getFileType('证据.JPG'), 'image'],
  [tool.getFileType('name'), 'other'],
  [tool.getFileType(''), false],
  [tool.handleUrl('https://a.example/x/123'), '123'],
  [tool.handleUrl('https://a.example/x?t=1&c=456'), '456'],
  [tool.getQueryParam('/f?uploadPath=a%2Fb&name=%E8%AF%81', 'name'), '证'],
  [tool.findCharIndex('2024年3月5日', '月', 1), 6],
  [tool.getNewArr([1, 2], [2, 3]), [1, 3]],
  [tool.arrayToMoreArr([1, 2, 3], 2), [[1, 2], [3]]],
  [validate.isEmail('a-b@farm.com.cn'), true],
  [validate.isEmail('a@farm.info'), false],
  [validate.checkPhone('（0839）3261234'), true],
  [validate.pwdType('Zhifa@2026'), true],
  [validate.pwdType('abcdefgh'), false],
  [validate.pwdContinuous('Zhifa@2026'), false],
  [validate.pwdContinuous('x345'), true],
  [validate.pwdContinuous('x111'), true],
])('case %#', (result, expected) => {
  expect(result).toEqual(expected)
})

test('dates there and back are the same day', () => {
  expect(tool.getCurrentDate()).toBe(Date.UTC(2024, 2, 5))
  expect(tool.formatMonthToUnixTime('2024-03')).toBe(Date.UTC(2024, 2, 1))
  expect(tool.formatUnixTimeToDate(tool.formatCurDateToUnixTime())).toBe('2024年03月05日 ')
  expect(tool.formatUnixTimeToDatetime('别的')).toBe('别的')
  expect(tool.getCurDateFullTime()).toBe('2024-3-5 9:7:0')
  expect(formatTime(new Date(0), 'YYYY-MM-DD HH:mm')).toBe('2024-03-05 09:07')
  expect(tool.getYears(2)).toEqual([2024, 2023])
})

test('marks what matches, in the letters of the text, and escapes the rest', () => {
  expect(tool.getEqStr('abc', 'x<ABC>')).toEqual(['ABC', 'x&lt;<span style="color:#2F80D1">ABC</span>&gt;'])
  expect(tool.matchParts('(1)', '表（1）')).toEqual([
    { text: '表', hit: false },
    { text: '（1）', hit: true },
  ])
  expect(tool.matchParts('.*', 'a.*b').map((part) => part.hit)).toEqual([false, true, false])
})
