import { storageTool } from '@/utils/storageTool'
import { currentUser } from './session'

/** What stands in forms and was not sent, as this device keeps it for each officer. */
const PREFIX = 'draft/'

type Fields = Record<string, unknown>

function put(key: string, fields: object) {
  try {
    storageTool.data.set(key, fields)
  } catch {
    // A full device keeps no drafts; typing goes on.
  }
}

export function draftStorage(form: string) {
  // The login may be lost while the form is open: what is typed in it stays this officer's.
  const key = `${PREFIX}${currentUser()?.id ?? ''}/${form}`
  const lostKey = `${key}#lost`
  const beforeKey = `${key}#before`
  return {
    read: () => storageTool.data.get<Fields>(key),
    write(fields: Fields, before?: Fields) {
      if (!Object.keys(fields).length) return [key, lostKey, beforeKey].forEach(storageTool.data.remove)
      put(key, fields)
      if (before) put(beforeKey, before)
    },
    /** What stood in its fields before the officer changed them, where the form wants to know. */
    readBaseline: () => storageTool.data.get<Fields>(beforeKey) ?? {},
    /** What was sent of the draft without an answer. It ends with the draft. */
    unanswered: {
      read: <Q extends object>() =>
        storageTool.data.get(key) ? (storageTool.data.get<Q>(lostKey) ?? undefined) : undefined,
      write: (sent: object) => put(lostKey, sent),
    },
  }
}

/** When an officer signs out. */
export function forgetDrafts() {
  const { keys, remove } = storageTool.data
  keys()
    .filter((key) => key.startsWith(PREFIX))
    .forEach(remove)
}
