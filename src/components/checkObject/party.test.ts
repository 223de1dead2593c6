import { expect, it } from 'vitest'
import { nobody } from '@/rules/checkObject'
import { partyOf } from './party'

it('a party that is entered where none was is a person until the officer says otherwise', () => {
  expect(partyOf(nobody).enterpriseNature).toBe(1)
})
