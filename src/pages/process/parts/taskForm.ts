import type { Ref } from 'vue'
import type { Envelope } from '@/api/operation'
import type { FlowButton, Opinion } from '@/api/workflow'
import type { TaskArgs } from '@/services/tasks'

export interface Decision {
  action: 'agree' | 'refuse' | 'giveBack'
  message: string
  /** The day of the approval, as the record shows it. */
  day: string
  /** The variables of the process that the pressed button sets. */
  variables?: Record<string, unknown>
  /** The task at which a returned process goes on. */
  backTaskId?: string
}

/** The form in which a task's page shows the record that is to be approved. */
export interface TaskForm {
  kind: 'card' | 'document' | 'plan'
  /**
   * Saves the decision in the record, before the process moves on. Answers the variables for the process; undefined if
   * the process must not move on, and then the officer knows why.
   */
  save(decision: Decision): Promise<Record<string, unknown> | undefined>
  /** Loads the paper again after its seal was put on or taken off. Cards and plans have no paper. */
  load?(): Promise<unknown>
  /** True if the paper carries the unit's seal. */
  sealed?: boolean
  /** Whether the officer could read the paper. Missing for cards and plans. */
  readable?: boolean
  /** The addresses of the attached files, joined by ",". */
  files?: string
  /** The investigation to which the paper belongs. */
  gpId?: string
}

/** The page of a task that waits for the officer, as far as its buttons use it. */
export interface TaskPage {
  task: TaskArgs
  /** The opinion that the officer has typed. */
  message: Ref<string>
  form: Readonly<Ref<TaskForm | null>>
  /** The typed opinion, together with the button that was pressed. */
  opinionFor(pressed: FlowButton): Opinion
  /**
   * Saves the decision by `TaskForm.save()`. A card gets the opinion just as the officer typed it. Any other form gets
   * `message` or, if none is given, what the officer typed.
   */
  save(decision: Omit<Decision, 'message' | 'day'> & { message?: string }): ReturnType<TaskForm['save']>
  /**
   * Variables by which the process chooses its way: the task's title and, for each button whose code doesn't begin with
   * `_flow_`, whether it was pressed.
   */
  variablesFor(pressed: FlowButton): Record<string, unknown>
  /** Sends the request that ends the officer's task. After a success the page closes. */
  send(request: () => Promise<Envelope>, success: string): Promise<void>
  /** Closes the page and deletes the draft of the opinion. */
  leave(): void
}

export type ButtonAction = (page: TaskPage, pressed: FlowButton) => unknown
