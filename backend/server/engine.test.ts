import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { parseForm } from './form'

interface Row {
  id: string
  name: string
  note?: string
}

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'records-'))
  vi.stubEnv('DATA_DIR', folder)
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true })
})

/** The same records as a newly started back end sees them. */
async function start(sample: Row[] = [{ id: '1', name: '一', note: '旧' }]) {
  vi.resetModules()
  const { collection } = await import('./collection')
  return collection<Row>('rows', () => sample)
}

describe('records', () => {
  it('keep what was not sent, clear what was sent empty, and outlast a restart', async () => {
    const rows = await start()
    rows.save({ id: '1', name: '二' })
    rows.save({ id: '1', note: '' })
    const { id } = rows.save({ name: '新' })
    expect(id).toMatch(/^\d+$/)
    const again = await start()
    expect(again.all()).toEqual([
      { id: '1', name: '二', note: '' },
      { id, name: '新' },
    ])
    expect(again.save({ name: '更新' }).id).not.toBe(id)
  })

  it('start afresh when the samples changed or the file is broken', async () => {
    const rows = await start()
    rows.save({ id: '1', name: '二' })
    expect((await start([{ id: '1', name: '三' }])).get('1')?.name).toBe('三')
    writeFileSync(join(folder, 'rows.json'), '{"rows":')
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    expect((await start()).get('1')?.name).toBe('一')
  })
})

it('a form brings nested records and lists, and nothing else', () => {
  expect(
    parseForm('id=7&party.name=a%26b&goods[0].name=x&goods[1].name=y&goods[1].codes[0]=1&note='),
  ).toEqual({
    id: '7',
    party: { name: 'a&b' },
    goods: [{ name: 'x' }, { name: 'y', codes: ['1'] }],
    note: '',
  })
  expect(parseForm('__proto__.admin=1&a=1&a.b=2&list[999999999]=x')).toEqual({ a: '1', list: [] })
  expect(({} as { admin?: string }).admin).toBeUndefined()
})

it('files stay inside the store', async () => {
  vi.resetModules()
  const { readStored, storeFile } = await import('./files')
  const address = storeFile(Buffer.from('证据'), '照片.PNG', 'evidence')
  const path = new URLSearchParams(address.split('?')[1]).get('uploadPath')!
  expect((await readStored(path))?.toString()).toBe('证据')
  writeFileSync(join(folder, 'accounts.json'), 'secret')
  for (const outside of [
    '../accounts.json',
    'evidence/../../accounts.json',
    '/etc/hostname',
    '..\\accounts.json',
  ])
    expect(await readStored(outside)).toBeUndefined()
  expect(() => storeFile(Buffer.from(''), 'x', '../..')).toThrow()
  expect(readFileSync(join(folder, 'accounts.json'), 'utf8')).toBe('secret')
})
