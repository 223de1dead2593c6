import { expect, it } from 'vitest'
import { ok, type Reply } from '@/api/operation'
import { creatorWithoutDoubles } from './creation'

interface Note {
  id?: string
  text: string
}

it('makes one record of several tries, whichever answers are lost', async () => {
  const stored: Note[] = []
  /**
   * The answers by what was sent: like the back end, `save` answers the same again if the same is sent again.
   */
  const answers = new Map<string, Note>()
  let answersToLose = 0
  async function save(note: Note): Promise<Reply<Note>> {
    const formerAnswer = answers.get(JSON.stringify(note))
    const id = formerAnswer?.id ?? note.id ?? String(stored.push(note))
    stored[Number(id) - 1] = note
    answers.set(JSON.stringify(note), { ...note, id })
    if (answersToLose > 0) {
      answersToLose--
      return { failed: true, lost: true }
    }
    return { code: 'S0000', data: { ...note, id } }
  }
  for (const losses of [0, 1, 2, 3]) {
    stored.length = 0
    answers.clear()
    answersToLose = losses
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
