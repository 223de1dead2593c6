import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { changed, removed } from '@/services/changes'
import { usePagedList } from './usePagedList'

vi.mock('@/services/operations', () => ({ tipFailure: vi.fn() }))

it('goes on with the search that brought the first page while another text is typed', async () => {
  const asked: [number, string][] = []
  const list = usePagedList<string>(async (current, key) => {
    asked.push([current, key])
    return { code: 'S0000', data: [`${key}${current}`] }
  })
  list.setSearchKey('玉米')
  await list.reload()
  list.setSearchKey('小麦')
  await list.next()
  expect(list.rows).toEqual(['玉米1', '玉米2'])
  await list.reload()
  expect(asked.at(-1)).toEqual([1, '小麦'])
})

it('skips no row and repeats none when some are deleted between two pages', async () => {
  let stored = Array.from({ length: 12 }, (_, i) => i + 1)
  const list = usePagedList<number>(async (current) => ({
    code: 'S0000',
    data: { records: stored.slice((current - 1) * 5, current * 5), total: stored.length },
  }))
  const drop = (...gone: number[]) => {
    stored = stored.filter((row) => !gone.includes(row))
    list.remove((row) => gone.includes(row))
  }
  await list.reload()
  drop(2, 4)
  await list.next()
  expect(list.rows).toEqual([1, 3, 5, 6, 7])
  await list.next()
  drop(10)
  while (list.state !== 'end') await list.next()
  expect(list.rows).toEqual([1, 3, 5, 6, 7, 8, 9, 11, 12])
})

it('keeps a row away that was deleted while the list was loaded anew', async () => {
  let stored = ['1', '2']
  const list = usePagedList<string>(async () => {
    const data = stored
    await Promise.resolve()
    return { code: 'S0000', data }
  })
  await list.reload()
  const reloading = list.reload()
  stored = ['1']
  list.remove((row) => row === '2')
  await reloading
  await vi.waitFor(() => expect(list.state).not.toBe('loading'))
  expect(list.rows).toEqual(['1'])
})

it('keeps what was changed in a row while a page was on its way', async () => {
  const list = usePagedList<{ id: number; read: boolean }>(async (current) => ({
    code: 'S0000',
    data: { records: [{ id: current, read: false }], total: 2 },
  }))
  await list.reload()
  for (const load of [list.next, list.reload]) {
    const loading = load()
    list.patch((row) => row.id === 1, { read: true })
    await loading
    expect(list.rows[0].read).toBe(true)
  }
  // The back end has the last word: a change is kept only over an answer that was asked for before it.
  await list.reload()
  expect(list.rows[0].read).toBe(false)
})

it('shows no row twice when something new arrives while one scrolls', async () => {
  let stored = ['4', '3', '2', '1']
  const list = usePagedList<{ id: string }>(async (current) => ({
    code: 'S0000',
    data: {
      records: stored.slice((current - 1) * 2, current * 2).map((id) => ({ id })),
      total: stored.length,
    },
  }))
  await list.reload()
  stored = ['5', ...stored]
  while (list.state !== 'end') await list.next()
  expect(list.rows.map((row) => row.id)).toEqual(['4', '3', '2', '1'])
})

it('keeps records of two kinds apart that have the same id', async () => {
  const pages = [[{ kind: 1, id: '7' }], [{ kind: 2, id: '7' }], []]
  const list = usePagedList<{ kind: number; id: string }>(
    async (current) => ({ code: 'S0000', data: pages[current - 1] }),
    { key: ({ kind, id }) => `${kind}-${id}` },
  )
  await list.reload()
  while (list.state !== 'end') await list.next()
  expect(list.rows).toHaveLength(2)
})

it('shows what other pages change, remove and create, until its own page is closed', async () => {
  const stored = [
    { noticeId: '1', read: false },
    { noticeId: '2', read: false },
  ]
  const scope = effectScope()
  const list = scope.run(() =>
    usePagedList<(typeof stored)[0]>(async () => ({ code: 'S0000', data: [...stored] }), {
      key: 'noticeId',
      follows: 'notice',
    }),
  )!
  await list.reload()

  changed('notice', 1, { read: true })
  removed('notice', 2)
  // This is another kind of record, so the notice with the same id stays.
  removed('question', 1)
  expect(list.rows).toEqual([{ noticeId: '1', read: true }])

  // Without an id the list is loaded again.
  changed('notice')
  await vi.waitFor(() => expect(list.rows).toEqual(stored))

  // The page of the list is closed.
  scope.stop()
  removed('notice', 1)
  expect(list.rows).toEqual(stored)
})

it('shows a record that was created while the first page was on its way', async () => {
  let stored = [{ id: '1' }]
  const load = vi.fn(async () => {
    const data = stored
    await Promise.resolve()
    return { code: 'S0000', data }
  })
  const list = usePagedList<{ id: string }>(load, { follows: 'question' })
  // A list that its page hasn't asked for yet isn't loaded because of a change.
  changed('question')
  expect(load).not.toHaveBeenCalled()

  list.reload()
  stored = [{ id: '2' }, { id: '1' }]
  changed('question')
  await vi.waitFor(() => expect(list.state).not.toBe('loading'))
  expect(list.rows).toEqual(stored)
})

it('doesn’t bring back a record that was created and deleted while the list loads it', async () => {
  let stored = [{ id: '1' }]
  const load = async () => {
    const data = stored
    await Promise.resolve()
    return { code: 'S0000', data }
  }
  const list = usePagedList<{ id: string }>(load, { follows: 'investigation' })
  await list.reload()
  stored = [{ id: '2' }, { id: '1' }]
  list.reload()
  stored = [{ id: '1' }]
  removed('investigation', '2')
  await vi.waitFor(() => expect(list.state).not.toBe('loading'))
  expect(list.rows).toEqual(stored)
})

it('shows the new name of a record that was created and renamed while the list loads it', async () => {
  let stored = [{ id: '1', name: '旧案' }]
  const load = vi.fn(async () => {
    const data = stored
    await Promise.resolve()
    return { code: 'S0000', data }
  })
  const list = usePagedList<{ id: string; name: string }>(load, { follows: 'investigation' })
  await list.reload()
  stored = [{ id: '2', name: '' }, ...stored]
  const isLoaded = list.reload()
  changed('investigation', '2', { name: '新案' })
  await isLoaded
  expect(list.rows.map(({ name }) => name)).toEqual(['新案', '旧案'])
})

it('shows the rows of all pages, even if the back end gives no row an id', async () => {
  const list = usePagedList<{ id: string }>(async (current) => ({
    code: 'S0000',
    data: { records: current < 3 ? [{ id: '' }, { id: '' }] : [], total: 4 },
  }))
  await list.reload()
  await list.next()
  expect(list.rows).toHaveLength(4)
})
