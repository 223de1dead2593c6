import { expect, it } from 'vitest'
import { createDetailsMemory, type Litigant } from './litigant'

type FormRecord = Partial<Litigant>

const luo: FormRecord = { litigantName: '罗满仓', litigantIdcard: '510802198001011234' }

/** Returns a function that types a name into a record, and answers the record with the details that follow from it. */
function openForm() {
  const detailsFor = createDetailsMemory()
  return (record: FormRecord, litigantName: string): FormRecord => {
    const renamed = { ...record, litigantName }
    return { ...renamed, ...detailsFor(renamed, record) }
  }
}

it('empties the details when another name is typed, and fills them in again with the former name', () => {
  const typeName = openForm()
  let record = luo
  const idCards: unknown[] = []
  for (const name of ['罗满', '罗', '罗大', '罗', '罗满仓']) {
    record = typeName(record, name)
    idCards.push(record.litigantIdcard)
  }
  expect(idCards).toEqual(['', '', '', '', luo.litigantIdcard])
})

it('leaves the details as they are if a colleague has changed them together with the name', () => {
  const detailsFor = createDetailsMemory()
  const changedByColleague = { litigantName: '罗大', litigantIdcard: '1' }
  expect(detailsFor(changedByColleague, luo)).toEqual({})
})

it('fills in the details as a colleague has corrected them, not as they were before', () => {
  const typeName = openForm()
  const filledInAgain = typeName(typeName(luo, '罗'), '罗满仓')
  const corrected = { ...filledInAgain, litigantIdcard: '2' }
  expect(typeName(typeName(corrected, '罗'), '罗满仓').litigantIdcard).toBe('2')
})
