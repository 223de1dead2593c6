import { onScopeDispose } from 'vue'

/** The records that others show too. Who changes one says so here, and whoever shows it listens. */
export type Kind =
  | 'answer'
  | 'checkedProduct'
  | 'checklist'
  | 'drawTask'
  | 'favouriteHeadline'
  | 'investigation'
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
  /** What is new in it; missing when it has to be asked for. */
  patch?: object
  removed: boolean
}

type Listener = (change: Change) => unknown

const listeners = new Map<Kind, Set<Listener>>()

function tell(kind: Kind, change: Change) {
  listeners.get(kind)?.forEach((listener) => listener(change))
}

/** A record that was just made may go without an id, as nobody shows it yet. */
export function changed(kind: Kind, id: string | number = '', patch?: object) {
  tell(kind, { id: String(id), patch, removed: false })
}

export function removed(kind: Kind, id: string | number) {
  tell(kind, { id: String(id), removed: true })
}

/** For a screen or a part of one; it is told no more once it has gone. */
export function onChange(kind: Kind, listener: Listener) {
  const all = listeners.get(kind) ?? new Set()
  listeners.set(kind, all.add(listener))
  onScopeDispose(() => all.delete(listener))
}
