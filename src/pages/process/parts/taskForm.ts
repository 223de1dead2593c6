/** The approval of a seal on a document. */
export const SEAL_PROCESS = 'Process_1728958027612'

export interface Decision {
  action: 'agree' | 'refuse' | 'giveBack'
  message: string
  /** The day of the approval, as the record shows it. */
  day: string
  /** What the pressed button tells the process. */
  variables?: Record<string, unknown>
  /** The task at which a returned process goes on. */
  backTaskId?: string
}

/** What a task is about. Its own record keeps what was decided before the process moves on. */
export interface TaskForm {
  /** Answers what the process is told; undefined when nothing was kept, which the officer has been told. */
  save(decision: Decision): Promise<Record<string, unknown> | undefined>
  load?(): Promise<unknown>
  /** The paper carries the unit's seal. */
  sealed?: boolean
  /** Addresses of what came with it, joined by ",". */
  files?: string
  /** The investigation to which the paper belongs. */
  gpId?: string
}
