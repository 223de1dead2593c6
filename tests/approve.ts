import type { Page } from '@/api/operation'
import { processApi } from '@/api/workflow'
import type { App } from './app'

const HEAD = '13800000010'

/** The head of the office finds the request under its title, stamps and agrees. */
export async function approve(app: App, title: string, businessId: string) {
  const found = await app.call(processApi.todo, HEAD, { title })
  const [{ task }] = (found as unknown as Page<{ task: { id: string } }>).records
  await app.call(processApi.sealStamp, HEAD, { id: businessId })
  const comment = { message: '同意', type: '_flow_agree', status: '同意' }
  const about = { taskDefKey: '', procInsId: '', procDefId: '', assignee: '', userId: '', nextTaskDefKey: '' }
  // What a form sends flat stands in a record here.
  await app.call(processApi.audit, HEAD, { taskId: task.id, ...about, comment } as never)
}
