import { expect, it } from 'vitest'
import { createDetailsMemory, type Litigant } from './litigant'

it('says nothing of one person that is known of another, and all of it when his name is back', () => {
  const follow = createDetailsMemory()
  let record: Partial<Litigant> = { litigantName: '罗满仓', litigantIdcard: '510802198001011234' }
  const type = (litigantName: string) =>
    (record = { ...record, litigantName, ...follow({ ...record, litigantName }, record) })
  const cards = ['罗满', '罗', '罗大', '罗', '罗满仓'].map((name) => type(name).litigantIdcard)
  expect(cards).toEqual(['', '', '', '', '510802198001011234'])
  // A colleague's change brings its own.
  expect(follow({ litigantName: '罗大', litigantIdcard: '1' }, record)).toEqual({})
})
