import { expect, test } from 'vitest'
import { separateRefused } from './fileChooser'
import { safeName } from './phoneFiles'

test('files of a wrong format or size are refused with the reason, and those beyond the limit are left out', () => {
  const file = (name: string, bytes = 1) => new File(['x'.repeat(bytes)], name)
  const chosen = [
    file('现场.JPG'),
    file('表.xlsx', 11),
    file('a.exe'),
    file('pdf'),
    file('笔录.pdf'),
    // Refused files count towards the limit, too, so this sixth one is left out.
    file('one too many.pdf'),
  ]
  const { files, refused } = separateRefused(chosen, {
    formats: ['jpg', 'xlsx', 'pdf'],
    max: 5,
    maxBytes: 10,
  })
  expect(files.map(({ name }) => name)).toEqual(['现场.JPG', '笔录.pdf'])
  expect(refused).toEqual([
    { name: '表.xlsx', why: 'size' },
    { name: 'a.exe', why: 'format' },
    { name: 'pdf', why: 'format' },
  ])
})

test('a file name that came from outside cannot lead into another folder', () => {
  expect(['../../a.apk', '检查:记录?.pdf', '..', '.env'].map(safeName)).toEqual([
    '_.._a.apk',
    '检查_记录_.pdf',
    'file',
    'env',
  ])
})

test('a long name becomes short enough for a phone, and keeps its extension', () => {
  const name = safeName('通知'.repeat(60) + '.pdf')
  expect(name).toMatch(/^(通知)+.?\.pdf$/)
  expect(Buffer.byteLength(name)).toBeLessThanOrEqual(255)
})
