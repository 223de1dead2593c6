import type { Ref } from 'vue'
import type { Envelope } from '@/api/operation'
import type { FlowButton, Opinion } from '@/api/workflow'
import type { TaskArgs } from '@/services/tasks'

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
  kind: 'card' | 'document' | 'plan'
  /** Answers what the process is told; undefined when nothing was kept, which the officer has been told. */
  save(decision: Decision): Promise<Record<string, unknown> | undefined>
  load?(): Promise<unknown>
  /** The paper carries the unit's seal. */
  sealed?: boolean
  /** The paper is on the screen. Cards and plans have none. */
  readable?: boolean
  /** Addresses of what came with it, joined by ",". */
  files?: string
  /** The investigation to which the paper belongs. */
  gpId?: string
}

/** A task that waits for the officer, as its buttons find it. */
export interface Desk {
  task: TaskArgs
  /** What the officer typed. */
  message: Ref<string>
  form: Readonly<Ref<TaskForm | null>>
  /** What he said, with the button that he pressed. */
  opinion(pressed: FlowButton): Opinion
  /** Lets the record keep it. The message is his own unless another is given, and always on a card. */
  save(decision: Omit<Decision, 'message' | 'day'> & { message?: string }): ReturnType<TaskForm['save']>
  /** What gateways of the process branch on: which of its own buttons was pressed. */
  variables(pressed: FlowButton): Record<string, unknown>
  /** Passes the task on; it is in other hands then, and its page closes. */
  send(request: () => Promise<Envelope>, success: string): Promise<void>
  /** Closes the page; what was typed has been dealt with. */
  leave(): void
}

export type Act = (desk: Desk, pressed: FlowButton) => unknown
