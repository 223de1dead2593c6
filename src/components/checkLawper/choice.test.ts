import { expect, it } from 'vitest'
import { officersOf, toggle } from './choice'

const person = (id: string, isCreateUser?: number) => ({ lawUserId: id, lawUserName: id, isCreateUser })
const ticked = (officers: { check: boolean; lawUserId: string }[]) =>
  officers
    .filter((one) => one.check)
    .map((one) => one.lawUserId)
    .join()

it('keeps the writer and oneself on the document, and lets the others come and go', () => {
  let officers = officersOf(
    [person('me'), person('writer'), person('other'), person('absent', 1)],
    [person('me'), person('writer', 1)],
    'me',
  )
  for (const id of ['me', 'writer', 'other', 'absent'])
    officers = toggle(
      officers,
      officers.find((one) => one.lawUserId === id)!,
      false,
    )
  expect(ticked(officers)).toBe('me,writer,other,absent')
})

it('moves a single choice, which cannot be emptied, and lets it return to oneself', () => {
  let officers = officersOf([person('me'), person('b')], [person('me')], 'me')
  for (const at of [1, 1]) officers = toggle(officers, officers[at], true)
  expect(ticked(officers)).toBe('b')
  expect(ticked(toggle(officers, officers[0], true))).toBe('me')
})
