import Database from 'libsql'
import { spawnSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, describe, expect, it, vi } from 'vitest'
import { parseForm } from './form'

interface Row {
  id: string
  name: string
  note?: string
  owner?: string
}

const folder = mkdtempSync(join(tmpdir(), 'records-'))
vi.stubEnv('DATA_DIR', folder)
afterAll(() => {
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true })
})

// An older version has written this folder. It stored no samples, only what officers did: they renamed party 1, added
// party 1001 by the request with the number 20, and deleted party 2.
const older = new Database(join(folder, 'records.db'))
older.exec(`
  create table records (collection text, id text, record text, changed text, primary key (collection, id));
  insert into records values
    ('parties', '1', '{"id":"1","name":"改过"}', '["name"]'),
    ('parties', '1001', '{"id":"1001","name":"自己的"}', null),
    ('parties', '2', null, null),
    ('doneRequests', '1 20', '{"id":"1 20","who":"1","at":${Date.now()},"wrote":["parties 1001"],"answer":"1001"}', null);
`)
older.close()

const { beginRecords, collection, resetCollections } = await import('./collection')
const { database } = await import('./database')
const { doOnce } = await import('./repeated')
const { commitSoFar, transaction } = await import('./transaction')

const samples = (names: string[]) => names.map((name, i) => ({ id: `${i + 1}`, name }))
let samplesInCode = samples(['甲店', '乙店', '丙店'])
const parties = collection<Row>('parties', () => samplesInCode)
const fines = collection<Row>('fines', () => [{ id: '1', name: `罚${parties.get('1')?.name}` }])
beginRecords()

let collectionCount = 0
/** `restart` reads the records again, as a new start of the server does. */
function beginCollection(first: Row[]) {
  collectionCount++
  const rows = collection<Row>(`rows${collectionCount}`, () => [])
  first.forEach(rows.save)
  const restart = () => {
    resetCollections()
    return rows.all()
  }
  return { rows, restart }
}

describe('records', () => {
  it('keep what was not sent, clear what was sent empty, and outlast a restart', () => {
    const { rows, restart } = beginCollection([{ id: '1', name: '一', note: '旧' }])
    rows.save({ id: '1', name: '二' })
    rows.save({ id: '1', note: '' })
    const { id } = rows.save({ name: '新' })
    expect(restart()).toEqual([
      { id: '1', name: '二', note: '' },
      { id, name: '新' },
    ])
    rows.remove(id)
    restart()
    expect(rows.save({ name: '更新' }).id).not.toBe(id)
  })

  it('that officers wrote stay when the samples are stored beside them, and newer samples change nothing', () => {
    const storedParties = [
      { id: '1', name: '改过' },
      { id: '3', name: '丙店' },
      { id: '1001', name: '自己的' },
    ]
    // The fine was made from the sample party, not from the officer's change of it.
    expect([parties.all(), fines.all()]).toEqual([storedParties, [{ id: '1', name: '罚甲店' }]])
    samplesInCode = samples(['新名', '新名', '新名', '又一家'])
    resetCollections()
    expect([parties.all(), fines.all()]).toEqual([storedParties, [{ id: '1', name: '罚甲店' }]])
    expect(parties.save({ name: '新的' }).id).toBe('1002')
  })

  it('are written together or not at all, but for what is to stay', () => {
    const { rows, restart } = beginCollection([
      { id: '1', name: '一', owner: 'a' },
      { id: '2', name: '二', owner: 'a' },
    ])
    const before = rows.where('owner', 'a')
    const doAndFail = (work: () => void) =>
      expect(() =>
        transaction(() => {
          work()
          throw new Error('refused')
        }),
      ).toThrow('refused')
    doAndFail(() => {
      rows.remove('1')
      rows.save({ id: '2', owner: 'b' })
      rows.save({ name: '新', owner: 'a' })
      expect(rows.where('owner', 'a')).toMatchObject([{ name: '新' }])
    })
    expect(rows.all()).toEqual(before)
    expect(rows.where('owner', 'a')).toEqual(before)

    doAndFail(() => {
      rows.remove('1')
      rows.save({ id: '1', name: '又来' })
    })
    expect(rows.all()).toEqual(before)

    // What `commitSoFar` has written stays, such as a failed try to sign in.
    doAndFail(() => {
      rows.save({ id: '1', note: '试过一次' })
      commitSoFar()
      rows.remove('2')
    })
    expect(restart()).toMatchObject([{ note: '试过一次' }, { id: '2' }])
  })

  it('are written together or not at all when the process is killed in the middle', () => {
    const DATA_DIR = join(folder, 'killed')
    const script = `
      const { collection } = await import('./backend/server/collection.ts')
      const { addStep, transaction } = await import('./backend/server/transaction.ts')
      const mails = collection('mails', () => [])
      mails.save({ id: 'told as sent' })
      transaction(() => {
        mails.save({ id: 'first copy' })
        addStep({ write: () => process.kill(process.pid, 'SIGKILL') })
        mails.save({ id: 'second copy' })
      })`
    const node = ['--import', 'tsx', '--input-type=module', '--eval', script]
    expect(spawnSync(process.execPath, node, { env: { ...process.env, DATA_DIR } }).signal).toBe('SIGKILL')
    const storedIds = new Database(join(DATA_DIR, 'records.db')).prepare('select id from records').all()
    expect(storedIds).toEqual([{ id: 'told as sent' }])
  }, 60_000)

  it('stay as they were if the disk is full when one is saved', () => {
    const { rows } = beginCollection([{ id: '1', name: '一' }])
    vi.spyOn(database!, 'write').mockImplementationOnce(() => {
      throw new Error('database or disk is full')
    })
    expect(() => rows.save({ id: '1', name: '二' })).toThrow('full')
    expect(rows.get('1')?.name).toBe('一')
  })
})

it('a request that comes again is done once, also while it runs and after a restart', async () => {
  const { rows, restart } = beginCollection([])
  // Officer 1 sends his request with the number 7 twice.
  const quick = () => doOnce('1', '7', () => rows.save({ name: '快' }).id)
  const id = quick()
  restart()
  expect(quick()).toBe(id)

  const slow = () =>
    doOnce('1', '8', async () => {
      await Promise.resolve()
      return rows.save({ name: '慢' }).id
    })
  const both = [slow(), slow()]
  expect(await both[0]).toBe(await both[1])
  expect(await slow()).toBe(await both[0])

  // After a refusal the same request may succeed.
  expect(() =>
    doOnce('1', '9', () => {
      rows.save({ name: '拒绝' })
      throw new Error('refused')
    }),
  ).toThrow('refused')
  expect(doOnce('1', '9', () => rows.save({ name: '再试' }).name)).toBe('再试')
  expect(restart().map((row) => row.name)).toEqual(['快', '慢', '再试'])

  // A save without a number doesn't count as the officer's change: mostly it only stores the file of a paper. So the
  // first request still gets its first answer.
  doOnce('1', undefined, () => rows.save({ id: id as string, note: '文书的文件' }))
  expect(quick()).toBe(id)
  // Whoever has deleted the record knows that it was saved. If he sends the request again, he wants a new record.
  doOnce('1', '31', () => rows.remove(id as string))
  const newId = quick()
  expect(newId).not.toBe(id)
  // A deletion counts even without a number, because some deletions are GETs, which have none.
  doOnce('1', undefined, () => rows.remove(newId as string))
  expect(quick()).not.toBe(newId)
})

it('a change that is sent again is done again if a colleague has changed the record meanwhile; a creation or a removal is not', () => {
  // Record 2 says how many products a case has, and record 3 is one of them.
  const names = ['案件', '有两个产品', '产品']
  const { rows } = beginCollection(names.map((name, i) => ({ id: `${i + 1}`, name })))
  const change = (isSentAgainByApp = false) =>
    doOnce('1', '10', () => rows.save({ id: '1', name: '我' }), isSentAgainByApp)
  const create = () => doOnce('1', '11', () => rows.save({ name: '新' }).id)
  const remove = () =>
    doOnce('1', '12', () => {
      rows.save({ id: '2', name: '有一个产品' })
      return rows.remove('3')
    })
  change()
  const id = create() as string
  remove()
  doOnce('2', '32', () => {
    rows.save({ id: '1', name: '他' })
    rows.save({ id: '2', name: '没有产品' })
    rows.save({ id, name: '改' })
  })
  // The officer hasn't heard of his colleague's words yet.
  change(true)
  expect(rows.get('1')!.name).toBe('他')
  change()
  expect(rows.get('1')!.name).toBe('我')
  expect(create()).toBe(id)
  expect(rows.get(id)!.name).toBe('改')
  // The first answer: one record was removed.
  expect(remove()).toBe(1)
})

it('a signature that comes again doesn’t get under the words of a colleague', () => {
  const papers = collection<{ id: string; text: string; sign: string }>('signedPapers', () => [], 'id', {
    signatures: ['sign'],
  })
  papers.save({ id: '1', text: '甲' })
  const sign = () => doOnce('1', '13', () => papers.save({ id: '1', sign: '罗' }))
  sign()
  doOnce('2', '33', () => papers.save({ id: '1', text: '乙', sign: '' }))
  sign()
  expect(papers.get('1')!.sign).toBe('')
})

it('what an older version has created isn’t created again after an update, though a colleague has changed it', () => {
  doOnce('2', '34', () => parties.save({ id: '1001', note: '他' }))
  expect(doOnce('1', '20', () => parties.save({ name: '自己的' }).id)).toBe('1001')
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
  // Names that contradict each other or reach into JavaScript's own objects are ignored, and so are huge indexes.
  expect(parseForm('__proto__.admin=1&a=1&a.b=2&list[999999999]=x&list[length]=9&list.name.0=x')).toEqual({
    a: '1',
    list: [],
  })
  expect(({} as { admin?: string }).admin).toBeUndefined()
})

it('files stay inside the store', async () => {
  const { readStoredFile, storeFile } = await import('./files')
  const address = storeFile(Buffer.from('证据'), '照片.PNG', 'evidence')
  const path = new URLSearchParams(address.split('?')[1]).get('uploadPath')!
  expect((await readStoredFile(path))?.toString()).toBe('证据')
  writeFileSync(join(folder, 'accounts.json'), 'secret')
  for (const outside of [
    '../accounts.json',
    'evidence/../../accounts.json',
    '/etc/hostname',
    '..\\accounts.json',
  ])
    expect(await readStoredFile(outside)).toBeUndefined()
  expect(() => storeFile(Buffer.from(''), 'x', '../..')).toThrow()
  expect(readFileSync(join(folder, 'accounts.json'), 'utf8')).toBe('secret')
})
