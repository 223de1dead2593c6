import { expect, it, vi } from 'vitest'
import { usePagedList } from './usePagedList'

vi.mock('@/services/operations', () => ({ tipFailure: vi.fn() }))

it('goes on with the search that brought the first page while another text is typed', async () => {
  const asked: [number, string][] = []
  const list = usePagedList<string>(async (current, key) => {
    asked.push([current, key])
    return { code: 'S0000', data: [`${key}${current}`] }
  })
  list.setKey('玉米')
  await list.reload()
  list.setKey('小麦')
  await list.next()
  expect(list.rows).toEqual(['玉米1', '玉米2'])
  await list.reload()
  expect(asked.at(-1)).toEqual([1, '小麦'])
})
