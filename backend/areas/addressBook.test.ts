import { expect, it } from 'vitest'
import { addressBookApi, type LetterGroup } from '@/api/addressBook'
import { resetCollections } from '../server/collection'
import { createServer } from '../server/server'
import { signIn } from '../server/testing'
import { accounts } from './accounts'

it.each([
  ['欧阳春', 'O'],
  ['刘青', 'L'],
  ['阮文', 'R'],
  // As a surname this character is read zeng, and elsewhere mostly ceng.
  ['曾禾', 'Z'],
  // No Chinese name begins with this letter.
  ['Ivy', 'I'],
  ['3号', '#'],
])('finds %s under %s', async (name, firstLetter) => {
  resetCollections()
  const ask = await signIn(await createServer(), 1)
  accounts.save({ id: '2', name })
  const groups: LetterGroup[] = (await ask(addressBookApi.phoneList)).data
  const group = groups.find((one) => one.data.some((entry) => entry.name === name))
  expect(group?.firstLetter).toBe(firstLetter)
})
