import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { gpBasicApi } from '@/api/case/investigation'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { checkObjectsApi } from '@/api/checkObject'
import type { AnyOperation } from '@/api/operation'
import { orgPeopleApi } from '@/api/orgPeople'
import { accounts } from '../areas/accounts'
import { regions } from '../areas/area'
import { checkObjects } from '../areas/checkObject'
import { units } from '../areas/units'
import { collections, resetCollections } from './collection'
import { createServer } from './server'
import { declaredOperations, recordShape, type Shape } from './shapes'
import { callsTo } from './testing'

/*
 * Every operation of `src/api` is called here, also those that are added later. Its parameters follow from its types
 * and from the stored records.
 */

/**
 * The collections that officers of every unit may read. There, strangers may also change the `openFields`. The records
 * of any other collection are only for the unit that made them.
 */
const readableByAll: Record<string, { because: string; openFields?: string[] | 'every field' }> = {
  accounts: { because: 'officers find each other across units' },
  units: { because: 'who registers chooses his unit' },
  departments: { because: 'who registers chooses his department' },
  headlines: { because: 'news is for everybody', openFields: ['readCount'] },
  forumQuestions: { because: 'the forum joins all units', openFields: ['readers', 'followers'] },
  forumAnswers: { because: 'the forum joins all units', openFields: ['likes'] },
  forumComments: { because: 'the forum joins all units', openFields: ['likes'] },
  smsCodes: { because: 'a code proves a number, whoever asks for it', openFields: 'every field' },
  tries: { because: 'guesses are counted against the number that they are about', openFields: 'every field' },
  searches: { because: 'what is often looked for is suggested to everybody' },
}

// While Vitest watches, it repeats the tests that import a changed file. The server loads these files by their folders,
// so this test names them.
import.meta.glob(['../areas/**/*.ts', '../../src/api/**/*.ts'])

type Row = Record<string, unknown>

/** Whether a record, such as a template, serves all units, because none of them wrote it. */
const isOfficial = (row: Row) => row.unitId === ''

let calls: ReturnType<typeof callsTo>
beforeAll(async () => {
  calls = callsTo(await createServer())
  // Some operations stumble over records that hold next to nothing.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
beforeEach(() => {
  resetCollections()
  // Unit 101 has something of every kind, also where there are no samples.
  const texts = Object.fromEntries(['title', 'content', 'place', 'name'].map((field) => [field, '记录']))
  const usual = { userId: '1', unitId: '101', createById: '1', gpId: '1', ...texts }
  for (const [name, records] of collections) {
    // The back end reads these itself with every request, and needs them whole.
    if (name === 'doneRequests') continue
    if ((records.all() as Row[]).every(isOfficial)) records.save({ ...usual, [records.idField]: '900' })
    if (readableByAll[name]) continue
    for (const row of records.all() as Row[]) {
      if (!isOfficial(row)) records.save(withSecrets(row) as object)
    }
  }
})

/**
 * Added to every Chinese text that isn't for everybody, so that an answer shows it if a stranger can read the text.
 * Other texts may be ids or codes, which have to stay as they are.
 */
const SECRET = '~secret~'

function withSecrets(value: unknown): unknown {
  if (typeof value === 'string') return /\p{Script=Han}/u.test(value) ? value + SECRET : value
  if (Array.isArray(value)) return value.map(withSecrets)
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, withSecrets(one)]))
}

/**
 * Parameters of an operation, made from a record: the record's own values where the names agree, its id where an id is
 * asked for, and `text` elsewhere.
 */
function paramsFor(shape: Shape, row: Row, id: string, text: string, name = ''): unknown {
  if (shape === 'any') return undefined
  if (shape === 'number') return row[name] ?? 1
  if (shape === 'flag') return true
  if (typeof shape === 'string') return row[name] || (/ids?$/i.test(name) ? id : text)
  if ('list' in shape) {
    const entry = paramsFor(shape.list, row, id, text, name)
    // Some operations refuse a list of fewer than two officers.
    return [entry, entry]
  }
  const fields = Object.entries(recordShape(shape).fields)
  return Object.fromEntries(fields.map(([field, one]) => [field, paramsFor(one, row, id, text, field)]))
}

/**
 * The different parameters that an operation gets from the first and the last record of each collection. With
 * `unknownId` they hold this id in place of the records' own ones.
 */
function everyParams({ paramsShape }: (typeof declaredOperations)[number], unknownId?: string) {
  /** The parameters by their JSON, so that none come twice. */
  const paramsByText = new Map<string, object>()
  for (const { idField, all } of collections.values())
    // A collection is empty if an operation has removed its last record.
    for (const row of [all().at(0), all().at(-1)].filter(Boolean) as Row[])
      // Some operations refuse "1" as a text, others refuse an empty one.
      for (const text of ['1', '']) {
        const { [idField]: id, ...withoutId } = row
        const params = paramsFor(paramsShape, unknownId ? withoutId : row, unknownId ?? String(id), text)
        // A stranger can't send the secrets, because he doesn't know them.
        const sent = JSON.stringify(params).replaceAll(SECRET, '')
        paramsByText.set(sent, JSON.parse(sent) as object)
      }
  return [...paramsByText.values()]
}

const storedRecords = () =>
  new Map(
    [...collections].flatMap(([name, one]) =>
      (one.all() as Row[]).map((row) => [`${name} ${row[one.idField]}`, { name, row }] as const),
    ),
  )

/**
 * Calls operations as an officer. Answers those that let him read or change records of others, and what he reached. A
 * record that holds one of `ownIds` is his own.
 */
async function findBreaches(loginName: string, ownIds: string[], operations = declaredOperations) {
  // Some ids begin with the officer's, such as "900001:108".
  const isHis = (row: Row) => Object.values(row).some((value) => ownIds.includes(String(value).split(':')[0]))
  const breaches = new Map<AnyOperation, string>()
  let token = await calls.tokenFor(loginName)
  let before = storedRecords()
  for (const one of operations) {
    for (const params of everyParams(one)) {
      const reply = await calls.call(one.operation, params, token)
      // The operation may have ended his login.
      if (reply.status === 401) token = await calls.tokenFor(loginName)
      if (reply.body.includes(SECRET)) breaches.set(one.operation, 'reads ' + reply.body.slice(0, 300))
    }
    const after = storedRecords()
    for (const key of new Set([...before.keys(), ...after.keys()])) {
      const recordBefore = before.get(key)
      const recordAfter = after.get(key)
      const { name, row } = (recordBefore ?? recordAfter)!
      const { openFields = [] } = readableByAll[name] ?? {}
      const isUntouched = recordBefore?.row === recordAfter?.row
      if (isUntouched || openFields === 'every field' || isHis(row)) continue
      const changedFields = Object.keys({ ...recordBefore?.row, ...recordAfter?.row }).filter(
        (field) => recordBefore?.row[field] !== recordAfter?.row[field] && !openFields.includes(field),
      )
      if (changedFields.length) breaches.set(one.operation, `writes ${key}: ${changedFields.join()}`)
    }
    before = after
  }
  return breaches
}

test('an officer of another unit changes nothing, and reads nothing that isn’t his', async () => {
  // A new unit, in an area where nobody is listed. Beside the stranger, who is like officer 1, it has an approver like
  // officer 10: without one, every start of an approval would be refused.
  const unitId = '900100'
  const area = regions.at(-1)!.id
  checkObjects.remove(checkObjects.where('area', area).map((one) => one.checkObjectsDirectoryId))
  units.save({ id: unitId, name: '新单位', area, regionType: 1 })
  const addOfficer = (id: string, modelId: string) =>
    accounts.save({ ...accounts.get(modelId), id, unitId, mobile: `13900${id}`, loginName: `13900${id}` })
  const stranger = addOfficer('900001', '1')
  addOfficer('900002', '10')
  const breaches = await findBreaches(stranger.loginName, [stranger.id, unitId])
  expect([...breaches].map(([{ method, path }, breach]) => `${method} ${path} ${breach}`)).toEqual([])
}, 180_000)

// Otherwise the test above could pass because its calls reach no records at all. No id is named as the officer's own
// here, so that `findBreaches` reports what he reaches in his own unit.
test('the same calls reach the records when their own unit makes them', async () => {
  const triedOperations: AnyOperation[] = [
    proofSiterecordApi.detail,
    gpBasicApi.gpProofDetail,
    checkObjectsApi.save,
    orgPeopleApi.delete,
  ]
  const operations = declaredOperations.filter(({ operation }) => triedOperations.includes(operation))
  expect([...(await findBreaches('13800000010', [], operations)).keys()]).toHaveLength(triedOperations.length)
})

test('no record gets an id that came from outside', async () => {
  const UNKNOWN = '999999999999999'
  const token = await calls.tokenFor('13800000001')
  for (const one of declaredOperations)
    if (one.operation.method !== 'GET')
      for (const params of everyParams(one, UNKNOWN)) await calls.call(one.operation, params, token)
  expect([...storedRecords().keys()].filter((key) => key.endsWith(UNKNOWN))).toEqual([])
}, 180_000)
