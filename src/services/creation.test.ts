import { expect, it } from 'vitest'
import { ok, type Reply } from '@/api/operation'
import { creatorWithoutDoubles } from './creation'

interface Note {
  id?: string
  text: string
}

it('makes one record of several tries, whichever answers are lost', async () => {
  const stored: Note[] = []
  /** As the back end does it: the same sent again is answered as before. */
  const done = new Map<string, Note>()
  let lost = 0
  async function save(note: Note): Promise<Reply<Note>> {
    const known = done.get(JSON.stringify(note))
    const id = known?.id ?? note.id ?? String(stored.push(note))
    stored[Number(id) - 1] = note
    done.set(JSON.stringify(note), { ...note, id })
    return lost-- > 0 ? { failed: true, lost: true } : { code: 'S0000', data: { ...note, id } }
  }
  for (const losses of [0, 1, 2, 3]) {
    stored.length = 0
    done.clear()
    lost = losses
    const create = creatorWithoutDoubles(save, ({ data }) => ({ id: data.id }))
    for (const record of ['first', 'second']) {
      let text = record
      while (!ok(await create({ text }))) text += '!'
      expect(stored.at(-1)!.text).toBe(text)
    }
    expect(stored).toHaveLength(2)
  }
})
