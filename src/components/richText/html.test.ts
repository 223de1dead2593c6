// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

// The real file loads styles, which this test can't read.
vi.mock('@/utils/tipTool', () => ({}))
const { needsLogin } = await import('./html')

// With the login, any operation but a download would be done in the name of whoever reads the text.
it.each([
  ['/file-server/file/download?uploadPath=a.png&name=a.png', true],
  ['file-server/file/imageDownload?path=a.png', true],
  ['/file-server/file/deleteFile?path=a.png', false],
  ['/file-server/file/download/../deleteFile?path=a.png', false],
  ['/file-server/../community-server/app/forumQuestion/deleteQuestion?questionId=2', false],
  ['https://example.org/file-server/file/download', false],
])('%s is fetched with the login: %s', (address, expected) => expect(needsLogin(address)).toBe(expected))
