import { expect, it, vi } from 'vitest'
import { checkObjectsApi } from '@/api/checkObject'
import { SUCCESS } from '@/api/operation'
import { unknownParty } from '@/rules/checkObject'
import { findListedOwner } from './cards'
import { partyOf } from './party'

it('a party that is entered where none was is a person until the officer says otherwise', () => {
  expect(partyOf(unknownParty).enterpriseNature).toBe(1)
})

it.each([
  ['a shop by its code', { creditCode: '91A', identityCode: '1' }, '2'],
  ['a person whose shop is not listed yet', { creditCode: '91B', identityCode: '3' }, '3'],
  ['nobody by the code of another shop', { creditCode: '91B', identityCode: '1' }, undefined],
  ['a person by his identity number alone', { identityCode: '1' }, '2'],
])('the directory finds %s', async (_, card, id) => {
  const listed = [
    { checkObjectsDirectoryId: '2', enterpriseNature: 1, personCreditCode: '91A', personIdcard: '1' },
    { checkObjectsDirectoryId: '3', enterpriseNature: 1, personCreditCode: '', personIdcard: '3' },
  ]
  // Others of his name fill the first page.
  const pages = [Array.from({ length: 15 }, () => ({ personIdcard: '9' })), listed]
  vi.spyOn(checkObjectsApi, 'list').mockImplementation(({ current = 1 } = {}) =>
    Promise.resolve({ code: SUCCESS, data: { records: pages[current - 1] ?? [], total: 17 } } as never),
  )
  const { data } = await findListedOwner({ ...card, realName: '罗满仓' })
  expect(data?.checkObjectsDirectoryId).toBe(id)
})
