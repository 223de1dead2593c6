// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { ok, type Envelope, type Reply } from '@/api/operation'
import { creatorWithoutDoubles, senderWithoutDoubles } from './creation'

interface Note {
  id?: string
  text: string
}

function backEndThatLosesAnswers() {
  const stored: Note[] = []
  /** The lost answers, by the note that was sent. If it is sent again, it gets the same id, as from the back end. */
  const lostAnswers = new Map<string, Note>()
  const losses = { left: 0 }
  async function save(note: Note): Promise<Reply<Note>> {
    const formerAnswer = lostAnswers.get(JSON.stringify(note))
    // An id is the note's place in `stored`, counted from 1.
    const id = formerAnswer?.id ?? note.id ?? String(stored.push(note))
    stored[Number(id) - 1] = note
    lostAnswers.set(JSON.stringify(note), { ...note, id })
    if (losses.left > 0) {
      losses.left--
      return { failed: true, lost: true }
    }
    // The phone forgets the request's number with its answer: sent once more, it is a new request.
    lostAnswers.delete(JSON.stringify(note))
    return { code: 'S0000', data: { ...note, id } }
  }
  return { stored, losses, save }
}

it('makes one record of several tries, however many answers are lost', async () => {
  for (const lostAnswers of [0, 1, 2, 3]) {
    const { stored, losses, save } = backEndThatLosesAnswers()
    losses.left = lostAnswers
    const create = creatorWithoutDoubles(save, ({ data }) => ({ id: data.id }))
    for (const record of ['first', 'second']) {
      // The officer types on before each new try.
      let text = record
      while (!ok(await create({ text }))) text += '!'
      expect(stored.at(-1)!.text).toBe(text)
    }
    expect(stored).toHaveLength(2)
  }
})

it('makes one record where the app ends between the tries, too', async () => {
  const { stored, losses, save } = backEndThatLosesAnswers()
  let onPhone: Note | undefined
  const storage = {
    read: () => onPhone,
    write(note: Note) {
      onPhone = note
    },
  }
  const startApp = () => creatorWithoutDoubles(save, ({ data }) => ({ id: data.id }), storage)

  const create = startApp()
  losses.left = 1
  await create({ text: 'first' })
  // The app starts again. It sends 'first' once more, which is answered now, and then 'second' as its change, whose
  // answer is lost.
  const loseSecond = async (note: Note) => {
    if (note.id) losses.left = 1
    return save(note)
  }
  await creatorWithoutDoubles(loseSecond, ({ data }) => ({ id: data.id }), storage)({ text: 'second' })
  await startApp()({ text: 'third' })
  expect(stored).toMatchObject([{ text: 'third' }])

  // Now the officer leaves the app while a record is on its way, and the phone ends the app before an answer comes.
  onPhone = undefined
  losses.left = 1
  const neverAnswers = (note: Note) => save(note).then(() => new Promise<Reply<Note>>(() => {}))
  creatorWithoutDoubles(neverAnswers, ({ data }) => ({ id: data.id }), storage)({ text: 'fourth' })
  document.dispatchEvent(new Event('visibilitychange'))
  await startApp()({ text: 'fifth' })
  expect(stored).toMatchObject([{ text: 'third' }, { text: 'fifth' }])
})

it('sends a record anew if the officer returns to it after its removal', async () => {
  const { stored, losses, save } = backEndThatLosesAnswers()
  const removals: Envelope[] = [{ failed: true, lost: true }, { code: 'S0000' }]
  const send = senderWithoutDoubles(save, async (_, { id }) => {
    delete stored[Number(id) - 1]
    return removals.shift()!
  })
  losses.left = 1
  await send({ text: 'first' })
  // The first record is removed, but the answer to that is lost, so the second isn't sent yet.
  expect(ok(await send({ text: 'second' }))).toBe(false)
  // So nobody knows whether the first record still exists. It is removed once more and sent anew.
  expect(ok(await send({ text: 'first' }))).toBe(true)
  expect(Object.values(stored)).toEqual([{ text: 'first' }])
})
