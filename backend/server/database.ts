import Database from 'libsql'
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { NotUsable } from './notUsable'

/** Without a folder the records live in memory only, as in tests. */
const dataFolder = process.env.DATA_DIR

function open(folder: string) {
  const file = join(folder, 'records.db')
  try {
    mkdirSync(folder, { recursive: true })
    const opened = new Database(file, { timeout: 2000 })
    // Only one back end at a time may use the folder, because it keeps all records in memory.
    opened.pragma('locking_mode = exclusive')
    opened.pragma('journal_mode = wal')
    return opened
  } catch (error) {
    const isBusy = /busy|locked/i.test(String(error))
    throw new NotUsable(
      isBusy
        ? `${folder} is in use by a Vantelo that runs already. DATA_DIR=… names another folder.`
        : `${folder} can't be written to (${(error as Error).message}). DATA_DIR=… names another folder.`,
    )
  }
}

interface StoredRow {
  id: string
  /** Null only in folders of an older version, which noted deleted samples like this. */
  record: string | null
}

function prepare(database: Database.Database) {
  database.exec(`
    create table if not exists records (
      collection text, id text, record text, primary key (collection, id)
    );
    create table if not exists last_ids (collection text primary key, id integer);
  `)
  const rows = database.prepare('select id, record from records where collection = ? order by rowid')
  const save = database.prepare(`insert into records (collection, id, record) values (?, ?, ?)
    on conflict do update set record = excluded.record`)
  const remove = database.prepare('delete from records where collection = ? and id = ?')
  // SQLite stores this number for its user and doesn't read it itself. Here 1 says that the samples are stored.
  const [version] = database.pragma('user_version') as { user_version: number }[]
  let areSamplesStored = version.user_version > 0
  const lastId = database.prepare('select id from last_ids where collection = ?')
  const saveLastId = database.prepare('insert or replace into last_ids values (?, ?)')
  return {
    rows: (collection: string) => rows.all(collection) as StoredRow[],
    save: (collection: string, id: string, record: string) => save.run(collection, id, record),
    remove: (collection: string, id: string) => remove.run(collection, id),
    lastId: (collection: string) => (lastId.get(collection) as { id: number } | undefined)?.id ?? 0,
    saveLastId: (collection: string, id: number) => saveLastId.run(collection, id),
    /**
     * The year of the first start with this folder of records. The dates of the samples are made from it, so that they
     * stay the same in the years after. The first call stores it, among the last ids.
     */
    firstYear(currentYear: number) {
      const stored = this.lastId('first year')
      if (stored) return stored
      saveLastId.run('first year', currentYear)
      return currentYear
    },
    isBegun: () => areSamplesStored,
    begin(storeSamples: () => void) {
      this.write(() => {
        storeSamples()
        database.pragma('user_version = 1')
      })
      areSamplesStored = true
    },
    write(work: () => void) {
      database.exec('begin')
      try {
        work()
        database.exec('commit')
      } catch (error) {
        // After an error such as a full disk, the database may have rolled back by itself.
        if (database.inTransaction) database.exec('rollback')
        throw error
      }
    },
  }
}

export const database = dataFolder ? prepare(open(dataFolder)) : undefined
