import { onScopeDispose } from 'vue'

/** Records that several pages show. The page that changes one reports it here, and the others update theirs. */
export type Kind =
  | 'answer'
  | 'checkedProduct'
  | 'checklist'
  | 'drawTask'
  | 'favouriteHeadline'
  | 'investigation'
  | 'itemPhoto'
  | 'listedObject'
  | 'mailDraft'
  | 'notice'
  | 'process'
  | 'question'
  | 'receivedMail'
  | 'sentMail'
  | 'simpleCase'
  | 'task'
  | 'trashedMail'
  | 'workPlan'

interface Change {
  id: string
  /** The changed fields. Missing if the record was removed, or has to be loaded again. */
  patch?: object
  removed: boolean
}

type Listener = (change: Change) => unknown

const listeners = new Map<Kind, Set<Listener>>()

function report(kind: Kind, change: Change) {
  listeners.get(kind)?.forEach((listener) => listener(change))
}

/**
 * Reports that a record was changed or created. Without a `patch`, lists of this kind are loaded again, for which they
 * need no `id`.
 */
export function changed(kind: Kind, id: string | number = '', patch?: object) {
  report(kind, { id: String(id), patch, removed: false })
}

export function removed(kind: Kind, id: string | number) {
  report(kind, { id: String(id), removed: true })
}

/** The listener is called for as long as the calling component lives. */
export function onChange(kind: Kind, listener: Listener) {
  const listenersOfKind = listeners.get(kind) ?? new Set()
  listenersOfKind.add(listener)
  listeners.set(kind, listenersOfKind)
  onScopeDispose(() => listenersOfKind.delete(listener))
}
