import { storageTool } from '@/utils/storageTool'
import { currentUser } from './session'

/** What stands in forms and was not sent, as this device keeps it for each officer. */
const PREFIX = 'draft/'

type Fields = Record<string, unknown>

export function draftOf(form: string) {
  // The login may be lost while the form is open: what is typed in it stays this officer's.
  const key = `${PREFIX}${currentUser()?.id ?? ''}/${form}`
  return {
    read: () => storageTool.data.get<Fields>(key),
    write(fields: Fields) {
      if (!Object.keys(fields).length) return storageTool.data.remove(key)
      try {
        storageTool.data.set(key, fields)
      } catch {
        // A full device keeps no drafts; typing goes on.
      }
    },
  }
}

/** When an officer signs out. */
export function forgetDrafts() {
  Object.keys(localStorage)
    .filter((key) => key.startsWith(PREFIX))
    .forEach((key) => storageTool.data.remove(key))
}
