import { expect, it } from 'vitest'
import { createDetailsMemory, type Litigant } from './litigant'

it('empties the details when another name is typed, and fills them in again with the former name', () => {
  const detailsFor = createDetailsMemory()
  let record: Partial<Litigant> = { litigantName: '罗满仓', litigantIdcard: '510802198001011234' }
  const idCards: unknown[] = []
  for (const litigantName of ['罗满', '罗', '罗大', '罗', '罗满仓']) {
    const renamed = { ...record, litigantName }
    record = { ...renamed, ...detailsFor(renamed, record) }
    idCards.push(record.litigantIdcard)
  }
  expect(idCards).toEqual(['', '', '', '', '510802198001011234'])
  // A colleague's change has another identity card, which stays.
  expect(detailsFor({ litigantName: '罗大', litigantIdcard: '1' }, record)).toEqual({})
  // So does a colleague's correction for the same person, after another name was typed once more.
  const corrected = { ...record, litigantIdcard: '2' }
  const renamed = { ...corrected, litigantName: '罗' }
  const emptied = { ...renamed, ...detailsFor(renamed, corrected) }
  const formerName = { ...emptied, litigantName: '罗满仓' }
  expect(detailsFor(formerName, emptied).litigantIdcard).toBe('2')
})
