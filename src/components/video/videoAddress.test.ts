import { expect, test, vi } from 'vitest'

vi.mock('@/utils/tipTool', () => ({}))
const { storedFile } = await import('./videoAddress')

test.each([
  ['classRoom/7.mp4', { uploadPath: 'classRoom/7.mp4' }],
  ['classRoom/7.mp4&name=抽样+要点.mp4', { uploadPath: 'classRoom/7.mp4', name: '抽样+要点.mp4' }],
  [
    '/file-server/file/download?uploadPath=a%2Fb.mp4&name=%E8%AF%81.mp4',
    { uploadPath: 'a/b.mp4', name: '证.mp4' },
  ],
])('the file service is asked for the right file when a video is stored as %s', (path, parameters) =>
  expect(storedFile(path)).toEqual(parameters),
)
