import { expect, it, vi } from 'vitest'
import { checkObjectsApi } from '@/api/checkObject'
import { SUCCESS } from '@/api/operation'
import { PERSON, unknownParty } from '@/rules/checkObject'
import { findListedOwner } from './cards'
import { directoryKeeper } from './directory'
import { emptyParty, partyOf } from './party'

it('a record without a party begins with the form of a person', () => {
  expect(partyOf(unknownParty).enterpriseNature).toBe(PERSON)
})

it.each([
  // A card has one of the two numbers. A party that the officer types may have both, and is searched for in the same
  // way.
  ['a shop by its code', { creditCode: '91A', identityCode: '1' }, '2'],
  ['a person whose shop is not listed yet', { creditCode: '91B', identityCode: '3' }, '3'],
  [
    'nobody if the person has another shop than the card names',
    { creditCode: '91B', identityCode: '1' },
    undefined,
  ],
  ['a person by his identity number alone', { identityCode: '1' }, '2'],
  ['a person whose number was stored with a small letter', { identityCode: '4X' }, '4'],
])('the directory finds %s', async (_, card, id) => {
  const listed = [
    { checkObjectsDirectoryId: '2', enterpriseNature: 1, personCreditCode: '91A', personIdcard: '1' },
    { checkObjectsDirectoryId: '3', enterpriseNature: 1, personCreditCode: '', personIdcard: '3' },
    { checkObjectsDirectoryId: '4', enterpriseNature: 1, personCreditCode: '', personIdcard: '4x' },
  ]
  // Other parties of the same name fill the first page.
  const pages = [Array.from({ length: 15 }, () => ({ personIdcard: '9' })), listed]
  vi.spyOn(checkObjectsApi, 'list').mockImplementation(({ current = 1 } = {}) =>
    Promise.resolve({ code: SUCCESS, data: { records: pages[current - 1] ?? [], total: 18 } } as never),
  )
  const { data } = await findListedOwner({ ...card, realName: '罗满仓' })
  expect(data?.checkObjectsDirectoryId).toBe(id)
})

it('a party that the officer types gets from its directory entry what the form does not show', async () => {
  const entry = {
    checkObjectsDirectoryId: '2',
    enterpriseNature: 1,
    personIdcard: '1',
    creditLevel: 3,
    litigantFilePath: 'party.jpg',
    supervisesId: '7',
  }
  const answers = (data: unknown) => () => Promise.resolve({ code: SUCCESS, data } as never)
  vi.spyOn(checkObjectsApi, 'list').mockImplementation(answers({ records: [entry], total: 1 }))
  vi.spyOn(checkObjectsApi, 'getById').mockImplementation(answers(entry))
  vi.spyOn(checkObjectsApi, 'save').mockImplementation(answers(undefined))
  const typed = { ...emptyParty, personUsername: '罗满仓', personIdcard: '1' }
  const saveInDirectory = directoryKeeper()
  // The officer is asked whether his changes may replace what the directory has, and agrees.
  const { party } = await saveInDirectory(emptyParty, typed, (_, send) => send())
  expect(party).toMatchObject({ ...entry, personUsername: '罗满仓' })
})
