import { storageTool } from '@/utils/storageTool'
import { currentUser } from './session'

/**
 * Drafts hold what officers typed into forms and haven't sent yet. The phone keeps them for each officer apart.
 * `UNSENT_KEYS` in `session.ts` names this prefix too, so that drafts stay when a login ends.
 */
const PREFIX = 'draft/'

type Fields = Record<string, unknown>

/** Reads and writes the draft of one form. */
export function draftStorage(form: string) {
  // The key is made when the form opens. So the draft stays this officer's even if his login ends meanwhile.
  const key = `${PREFIX}${currentUser()?.id ?? ''}/${form}`
  const unansweredKey = `${key}#lost`
  const baselineKey = `${key}#before`
  const lastSentKey = `${key}#sent`
  function remove() {
    for (const one of [key, unansweredKey, baselineKey, lastSentKey]) storageTool.data.remove(one)
  }
  return {
    read: () => storageTool.data.get<Fields>(key),
    /** Removes the draft with all that belongs to it. */
    remove,
    /**
     * Replaces the draft, and what a merge with a colleague's changes needs, if that is given. A draft without any
     * fields is removed.
     */
    write(fields: Fields, forMerging?: { baseline: Fields; lastSent: Record<string, string> }) {
      if (!Object.keys(fields).length) return remove()
      storageTool.data.set(key, fields)
      if (!forMerging) return
      storageTool.data.set(baselineKey, forMerging.baseline)
      storageTool.data.set(lastSentKey, forMerging.lastSent)
    },
    /** What stood in the draft's fields before the officer changed them, if the form has stored that. */
    readBaseline: () => storageTool.data.get<Fields>(baselineKey) ?? {},
    /** What was last sent of the draft's fields, as JSON, if no save has succeeded since. */
    readLastSent: () => storageTool.data.get<Record<string, string>>(lastSentKey) ?? {},
    /** The record that was sent from this form and got no answer. Without a draft it counts no longer. */
    unanswered: {
      read: <Q extends object>() =>
        storageTool.data.get(key) ? (storageTool.data.get<Q>(unansweredKey) ?? undefined) : undefined,
      write: (sent: object) => storageTool.data.set(unansweredKey, sent),
    },
  }
}

/** Removes the drafts of all officers. Called when somebody signs out himself. */
export function forgetDrafts() {
  for (const key of storageTool.data.keys()) {
    if (key.startsWith(PREFIX)) storageTool.data.remove(key)
  }
}
