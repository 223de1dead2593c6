// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref, type MaybeRef } from 'vue'
import { SUCCESS } from '@/api/operation'
import { draftStorage } from '@/services/drafts'
import { useDraft } from './useDraft'

vi.mock('@/utils/tipTool', () => ({
  tip() {},
  withLoading: (work: () => unknown) => work(),
  withoutLoading: (work: () => unknown) => work(),
}))

/** The officer goes on with each draft, and never agrees to replace a colleague's words. */
vi.mock('@/components/dialog/prompts', () => ({ ask: async () => false, askUnlessBack: async () => true }))

interface Party {
  name: string
  phone?: string
}

/** `kind` is that of the shared field. What two officers wrote into a "multiline" one is joined. */
function openForm(stored: Party, { name = 'party' as MaybeRef<string | undefined>, kind = 'text' } = {}) {
  const scope = effectScope()
  const party = ref({ ...stored })
  const shared = () => [{ key: 'name', label: '姓名', kind }]
  const draft = scope.run(() => useDraft(name, party, { shared }))!
  return { party, draft, leave: () => scope.stop() }
}
type Form = ReturnType<typeof openForm>

/** The back end stores what is sent, but its answer is lost. */
const saveWithoutAnswer = ({ draft }: Form) =>
  draft.save({ read: undefined, toFormFields: () => undefined, send: async () => ({ lost: true }) })

/** Saves the form over a record that says `latest` by now. Answers what was sent. */
async function saveOver(latest: Party, { party, draft }: Form) {
  const sent: Party[] = []
  await draft.save({
    read: async () => ({ code: SUCCESS, data: latest }),
    toFormFields: (stored: Party) => stored,
    async send() {
      sent.push({ ...party.value })
    },
  })
  return sent
}

test('a field that a colleague has emptied doesn’t come back with the officer’s save', async () => {
  const form = openForm({ name: '甲', phone: '1' })
  form.party.value.name = '乙'
  expect(await saveOver({ name: '甲' }, form)).toEqual([{ name: '乙' }])
})

test('what was sent for one record without an answer doesn’t hide a colleague’s words in the next one', async () => {
  const name = ref<string | undefined>('first')
  const form = openForm({ name: '甲', phone: '' }, { name })
  const { party, leave } = form
  party.value.phone = '1'
  await saveWithoutAnswer(form)

  name.value = undefined
  party.value = { name: '丙', phone: '' }
  name.value = 'second'
  party.value.name = '丁'
  // A colleague has written the same phone number into this record.
  const sent = await saveOver({ name: '丙', phone: '1' }, form)
  leave()
  expect(sent).toEqual([{ name: '丁', phone: '1' }])
})

test('a sheet that opens again with older words doesn’t take what was sent in between for a colleague’s', async () => {
  const name = ref<string | undefined>('sheet')
  const form = openForm({ name: '甲。' }, { name, kind: 'multiline' })
  const { party, leave } = form
  party.value.name = '甲。乙。'
  await nextTick()
  await saveWithoutAnswer(form)

  name.value = undefined
  party.value = { name: '甲。' }
  name.value = 'sheet'
  expect(party.value.name).toBe('甲。乙。')
  party.value.name = '甲。丙。'
  const sent = await saveOver({ name: '甲。乙。' }, form)
  leave()
  expect(sent).toEqual([{ name: '甲。丙。' }])
})

test('a form that opens again with older words doesn’t take what it has sent for a colleague’s', async () => {
  const openWithOlderWords = () => openForm({ name: '甲。' }, { name: 'older', kind: 'multiline' })
  const first = openWithOlderWords()
  first.party.value.name = '甲。乙。'
  await saveWithoutAnswer(first)
  first.party.value.name = '甲。丙。'
  await nextTick()
  first.leave()

  const form = openWithOlderWords()
  const sent = await saveOver({ name: '甲。乙。' }, form)
  form.leave()
  expect(sent).toEqual([{ name: '甲。丙。' }])
})

test('what a colleague has changed and taken back doesn’t come back as a change of the officer', async () => {
  const form = openForm({ name: '甲。', phone: '1' }, { name: 'takenBack', kind: 'multiline' })
  form.party.value.name = '甲。乙。'
  await saveWithoutAnswer(form)
  // The save stops, because the officer has to read the colleague's name first.
  expect(await saveOver({ name: '甲。丙。', phone: '2' }, form)).toEqual([])
  const [sent] = await saveOver({ name: '甲。丙。', phone: '1' }, form)
  form.leave()
  expect(sent.phone).toBe('1')
})

test('words that an officer has left to his colleague don’t stop the save of others', async () => {
  const form = openForm({ name: '甲', phone: '1' }, { name: 'left' })
  form.party.value.name = '乙'
  const theirs = { name: '丙', phone: '1' }
  expect(await saveOver(theirs, form)).toEqual([])
  // The page now shows the colleague's name, and the officer changes the phone number. Meanwhile the colleague goes on.
  form.draft.countAsUnchanged(theirs)
  form.party.value = { ...theirs, phone: '2' }
  const sent = await saveOver({ name: '丁', phone: '1' }, form)
  form.leave()
  expect(sent).toEqual([{ name: '丁', phone: '2' }])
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
