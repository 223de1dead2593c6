// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { SUCCESS } from '@/api/operation'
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
  const shared = () => [{ key: 'name', label: '姓名' }]
  const draft = scope.run(() => useDraft('party', party, { shared }))!
  return { party, draft, leave: () => scope.stop() }
}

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
  await draft.save({ read: undefined, toFormFields: () => undefined, send: async () => ({ lost: true }) })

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

test('a sheet that opens again with older words doesn’t take what was sent in between for a colleague’s', async () => {
  const name = ref<string | undefined>('sheet')
  const party = ref<Party>({ name: '甲。' })
  const scope = effectScope()
  const shared = () => [{ key: 'name', label: '姓名', kind: 'multiline' }]
  const draft = scope.run(() => useDraft(name, party, { shared }))!
  party.value.name = '甲。乙。'
  await nextTick()
  await draft.save({ read: undefined, toFormFields: () => undefined, send: async () => ({ lost: true }) })

  name.value = undefined
  party.value = { name: '甲。' }
  name.value = 'sheet'
  expect(party.value.name).toBe('甲。乙。')
  party.value.name = '甲。丙。'
  const sent: Party[] = []
  await draft.save({
    read: async () => ({ code: SUCCESS, data: { name: '甲。乙。' } }),
    toFormFields: (latest: Party) => latest,
    async send() {
      sent.push({ ...party.value })
    },
  })
  scope.stop()
  expect(sent).toEqual([{ name: '甲。丙。' }])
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
