// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { SUCCESS } from '@/api/operation'
import { openQuestions } from '@/components/dialog/prompts'
import { draftStorage } from '@/services/drafts'
import { useDraft } from './useDraft'

vi.mock('@/utils/tipTool', () => ({
  tip() {},
  withLoading: (work: () => unknown) => work(),
  withoutLoading: (work: () => unknown) => work(),
}))

interface Party {
  name: string
  phone?: string
}

function openForm(stored: Party) {
  const scope = effectScope()
  const party = ref({ ...stored })
  const shared = () => [{ key: 'name', label: '姓名', kind: 'multiline' }]
  const draft = scope.run(() => useDraft('party', party, { shared }))!
  return { party, draft, leave: () => scope.stop() }
}

/** A save whose answer is lost. `stored` is the record before it; undefined for a new one. */
const withoutAnswer = (stored?: Party) => ({
  read: stored && (async () => ({ code: SUCCESS, data: stored })),
  toFormFields: (latest: Party) => latest,
  send: async () => ({ lost: true as const }),
})

test('a field that a colleague has emptied doesn’t come back with the officer’s save', async () => {
  const { party, draft } = openForm({ name: '甲', phone: '1' })
  party.value.name = '乙'
  const sent: Party[] = []
  await draft.save({
    read: async () => ({ code: SUCCESS, data: { name: '甲' } }),
    toFormFields: (latest: Party) => latest,
    async send() {
      sent.push({ ...party.value })
    },
  })
  expect(sent).toEqual([{ name: '乙' }])
})

test('what was sent for one record without an answer doesn’t hide a colleague’s words in the next one', async () => {
  const name = ref<string | undefined>('first')
  const party = ref<Party>({ name: '甲', phone: '' })
  const scope = effectScope()
  const draft = scope.run(() => useDraft(name, party, { shared: () => [] }))!
  party.value.phone = '1'
  await draft.save(withoutAnswer({ name: '甲', phone: '' }))

  name.value = undefined
  party.value = { name: '丙', phone: '' }
  name.value = 'second'
  party.value.name = '丁'
  const sent: Party[] = []
  await draft.save({
    // A colleague has written the same phone number into this record.
    read: async () => ({ code: SUCCESS, data: { name: '丙', phone: '1' } }),
    toFormFields: (latest: Party) => latest,
    async send() {
      sent.push({ ...party.value })
    },
  })
  scope.stop()
  expect(sent).toEqual([{ name: '丁', phone: '1' }])
})

test.each([
  ['甲', undefined],
  ['甲乙', { name: '甲乙' }],
])('of “ 甲” changed into “%s” the draft keeps %o, since outer blanks don’t count', async (name, kept) => {
  const { party, leave } = openForm({ name: ' 甲' })
  party.value.name = name
  await nextTick()
  leave()
  expect(draftStorage('party').read() ?? undefined).toEqual(kept)
})

test('a new record isn’t saved as a change of an earlier one that got no answer and left no draft', async () => {
  // Nothing was typed into the earlier record, so it has no draft. That of the test before is removed.
  draftStorage('party').remove()
  draftStorage('party').unanswered.write({ name: '甲' })
  const { party, leave } = openForm({ name: '甲' })
  party.value.name = '乙'
  await nextTick()
  leave()
  expect(draftStorage('party').unanswered.read()).toBeUndefined()
})

test.each([
  ['typed on', '甲。乙。', '甲。丙。'],
  ['took it back', '甲。乙。', '甲。'],
])(
  'who %s after a lost answer finds his last words again, and not those that were sent',
  async (_, sent, last) => {
    const first = openForm({ name: '甲。' })
    first.party.value.name = sent
    await first.draft.save(withoutAnswer({ name: '甲。' }))
    first.party.value.name = last
    await nextTick()
    first.leave()

    // The back end has stored what was sent.
    const second = openForm({ name: sent })
    expect(second.party.value.name).toBe(last)
    expect(second.draft.changes()).toEqual({ name: last })
    openQuestions[0].answer(true)
    await second.draft.drop()
    second.leave()
  },
)

test('of a new record without an answer nothing is kept once the officer has taken it back', async () => {
  const { party, draft, leave } = openForm({ name: '' })
  party.value.name = '甲'
  await draft.save(withoutAnswer())
  party.value.name = ''
  await nextTick()
  leave()
  // A draft would make the next new record overwrite this one.
  expect(draftStorage('party').read()).toBeFalsy()
})

test('who gives up a draft after a lost answer isn’t asked about it again, nor if a colleague has replaced all of it', async () => {
  const first = openForm({ name: '甲' })
  first.party.value.name = '乙'
  await first.draft.save(withoutAnswer({ name: '甲' }))
  first.party.value.name = '甲'
  await nextTick()
  first.leave()
  const replaced = openForm({ name: '丙' })
  expect(openQuestions).toHaveLength(0)
  replaced.leave()

  const second = openForm({ name: '乙' })
  openQuestions[0].answer(false)
  await vi.waitFor(() => expect(second.party.value.name).toBe('乙'))
  expect(second.draft.changes()).toEqual({})
  second.leave()
})
