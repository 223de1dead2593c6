import { afterEach, expect, test, vi } from 'vitest'
import * as tool from './dataTool'
import { formatTime } from './timeTool'
import { validate } from './validate'

test.each([
  [tool.isEmpty('　 '), true],
  [tool.isEmpty('0'), false],
  [tool.isEmpty([]), true],
  // `show` is true if the number is refused. With `true`, a range of numbers is accepted, too.
  [tool.noCheck('12-3', true).show, false],
  [tool.noCheck('012-3', true).showMsg, '案号必须为正整数-正整数'],
  [tool.noCheck('12-3').showMsg, '案号必须为正整数'],
  // A case number has six digits at most.
  [tool.noCheck('1234567').show, true],
  [tool.nameSecret('陈立'), '陈*'],
  [tool.nameSecret('欧阳立农'), '欧**农'],
  [tool.nameSecret('𠮷田'), '𠮷*'],
  [tool.phoneStar('13800000001'), '138****0001'],
  [tool.phoneStar('0839-3261234'), '0839-****234'],
  [tool.phoneStar('028-83261234'), '028-****1234'],
  // Always ten stars, however many digits they cover.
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
  [validate.isEmail('zhang.san@163.com'), true],
  // After its last point an address has three letters at most.
  [validate.isEmail('a@farm.info'), false],
  [validate.checkPhone('（0839）3261234'), true],
  [validate.pwdType('Zhifa@2026'), true],
  [validate.pwdType('abcdefgh'), false],
  [validate.pwdContinuous('Zhifa@2026'), false],
  [validate.pwdContinuous('x345'), true],
  [validate.pwdContinuous('x111'), true],
])('the helpers that screens share answer what row %# says', (result, expected) => {
  expect(result).toEqual(expected)
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

test.each(['UTC', 'Asia/Shanghai', 'America/Bogota'])('dates there and back are the same in %s', (zone) => {
  vi.stubEnv('TZ', zone)
  // At one of these hours UTC has another day than the phone.
  for (const hour of [1, 23]) {
    vi.useFakeTimers({ now: new Date(2024, 2, 1, hour, 7) })
    expect(tool.getCurrentDate()).toBe(Date.UTC(2024, 2, 1))
    expect(tool.formatUnixTimeToDate(tool.getCurrentDate(), true)).toBe('2024-03-01')
    expect(tool.formatUnixTimeToDate(tool.formatCurDateToUnixTime())).toBe('2024年03月01日 ')
    expect(tool.formatUnixTimeToMonth(tool.formatMonthToUnixTime('2024-03'))).toBe('2024-03')
    expect(tool.getCurDateFullTime()).toBe(`2024-3-1 ${hour}:7:0`)
    expect(tool.formatUnixTimeToDatetime(Date.now(), true)).toBe(
      `2024-03-01 ${String(hour).padStart(2, '0')}:07`,
    )
    // `formatTime` can't read a `Date`, and writes the present time instead.
    expect(formatTime(new Date(0))).toBe('2024-03-01')
    expect(tool.getYears(2)).toEqual([2024, 2023])
  }
  expect(tool.formatUnixTimeToDatetime('别的')).toBe('别的')
})

test('a long caption is broken into lines, but never within a rare letter that is stored as two characters', () => {
  const drawnLines: unknown[] = []
  const canvas = {
    measureText: () => ({ width: 10 }),
    fillText: (...line: unknown[]) => void drawnLines.push(line),
  }
  const [x, y, maxWidth, lineHeight] = [5, 8, 20, 12]
  tool.canvasFillTextChangeLine(canvas, '广元𠮷田镇', x, y, maxWidth, lineHeight)
  // The width of a further line is measured without its first letter, so that line may be one letter wider.
  expect(drawnLines).toEqual([
    ['广元', x, y],
    ['𠮷田镇', x, y + lineHeight],
  ])
})

test('a search marks its matches as the text writes them, and escapes HTML', () => {
  expect(tool.getEqStr('abc', 'x<ABC>')).toEqual(['ABC', 'x&lt;<span style="color:#2F80D1">ABC</span>&gt;'])
  expect(tool.matchParts('(1)', '表（1）')).toEqual([
    { text: '表', hit: false },
    { text: '（1）', hit: true },
  ])
  expect(tool.matchParts('.*', 'a.*b').map((part) => part.hit)).toEqual([false, true, false])
})
