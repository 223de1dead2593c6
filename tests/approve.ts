import type { Page } from '@/api/operation'
import { processApi } from '@/api/workflow'
import type { App } from './app'

const HEAD = '13800000010'

/** Lets the head of the office stamp a paper and agree to it. His task is found by its title. */
export async function approve(app: App, title: string, businessId: string) {
  const reply = await app.call(processApi.todo, HEAD, { title })
  // This answer comes without an envelope, but the type of `call` always has one.
  const [{ task }] = (reply as unknown as Page<{ task: { id: string } }>).records
  await app.call(processApi.sealStamp, HEAD, { id: businessId })
  // The operation requires the empty fields, too, though this back end doesn't read them here.
  const decision = {
    taskId: task.id,
    taskDefKey: '',
    procInsId: '',
    procDefId: '',
    assignee: '',
    userId: '',
    nextTaskDefKey: '',
    comment: { message: '同意', type: '_flow_agree', status: '同意' },
  }
  await app.call(processApi.audit, HEAD, decision)
}
