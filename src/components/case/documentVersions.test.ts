import { expect, test } from 'vitest'
import { documentVersions, type RecordWithState } from './documentVersions'

interface Receipt {
  party: string
  time: string
  place: string
  organ: string
  addressed: string
  images: string
}

/**
 * Derives `addressed` from the party. The stored document has another text there, as it may once its case has changed.
 */
const deriveOnChange = ({ party }: Partial<Receipt>) => ({ addressed: party ? `${party}（个人）` : '' })
const stored = { party: '甲', time: '', place: '', organ: '', addressed: '甲单位', images: 'a' }

function openDocument({
  answer,
  isSignedOrSealed = false,
}: { answer?: Receipt; isSignedOrSealed?: boolean } = {}) {
  const record: { value: RecordWithState<Receipt> } = { value: {} }
  const fields = () => [
    { key: 'party' as const, label: '当事人' },
    { key: 'time' as const, label: '时间' },
    { key: 'place' as const, label: '地点' },
    // The form hides this line, and then doesn't save it, for the party 丙.
    { key: 'organ' as const, label: '机关', hidden: ({ party }: Receipt) => party === '丙' },
  ]
  const versions = documentVersions<Receipt>(record, { fields, deriveOnChange }, () => isSignedOrSealed)
  if (answer) versions.takeStored(answer)
  return { record, ...versions }
}

test('a save sends only the fields that the officer changed, and those that follow from them', () => {
  const { write, changes } = openDocument({ answer: stored })
  write({ place: '东街' })
  expect(changes()).toEqual({ place: '东街' })
  write({ party: '丙', organ: '农业局' })
  expect(changes()).toEqual({ party: '丙', place: '东街', addressed: '丙（个人）' })
  // The form doesn't save the pictures, so this change would be lost. The developer of the form is told.
  write({ images: 'b' })
  expect(changes).toThrow('images')
})

test('a new document sends the fields that follow from others even while they are empty', () => {
  const { propose, changes } = openDocument()
  propose({ organ: '农业局' })
  expect(changes()).toEqual({ organ: '农业局', addressed: '' })
})

test('a field that is never sent stays in the form when the saved document is read again', () => {
  const record: { value: { party?: string; hidden?: string } } = { value: {} }
  const fields = () => [{ key: 'party' as const, label: '当事人' }]
  const versions = documentVersions(record, { fields, neverSent: ['hidden'] }, () => false)
  versions.write({ party: '甲', hidden: '草稿' })
  expect(versions.changes()).toEqual({ party: '甲' })
  versions.takeStored({ party: '甲' })
  expect(record.value).toEqual({ party: '甲', hidden: '草稿' })
  // The next save first reads the document once more. The form then takes over what `updateStored` returns, so that has
  // to hold this field, too.
  expect(versions.updateStored({ party: '乙' })).toEqual({ party: '乙', hidden: '草稿' })
})

test('nothing is proposed for a signed document', () => {
  const { record, propose, changes } = openDocument({ answer: stored, isSignedOrSealed: true })
  propose({ organ: '农业局' })
  propose({ place: '东街' }, { isPlace: true })
  expect([record.value, changes()]).toEqual([stored, {}])
})

test('what the form proposed outlives a colleague’s save, unless he wrote something else there', () => {
  const { propose, updateStored } = openDocument({ answer: stored })
  propose({ organ: '农业局', time: '2026-05-03' })
  propose({ place: '东街' }, { isPlace: true })
  const theirs = { ...stored, party: '乙', place: '西街' }
  const shown = { ...theirs, organ: '农业局', time: '2026-05-03' }
  expect(updateStored(theirs)).toEqual(shown)
  // The form reads the document again before each attempt to save.
  expect(updateStored(theirs)).toEqual(shown)
})

test('what was stored although its answer was lost is no change any more', () => {
  const { write, updateStored, changes } = openDocument({ answer: stored })
  write({ place: '东街' })
  // A line break at the end of a stored text doesn't count as a change.
  updateStored({ ...stored, place: '东街\n' })
  expect(changes()).toEqual({})
})

test('a draft keeps the time and place that the form proposed, but none of its other proposals', () => {
  // The name of the stored picture begins like a time, but nobody has proposed it.
  const { propose, write, proposedTimeAndPlace } = openDocument({
    answer: { ...stored, images: '2026-05-01.jpg' },
  })
  propose({ organ: '农业局', time: '2026-05-03 10:00' })
  propose({ place: '东街' }, { isPlace: true })
  write({ party: '乙' })
  expect(proposedTimeAndPlace()).toEqual({ time: '2026-05-03 10:00', place: '东街' })
})
