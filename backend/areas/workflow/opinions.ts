import { processApi } from '@/api/workflow'
import { answer, page, refuse } from '../../server/answer'
import { collection } from '../../server/collection'

/** Opinions that an approver saves to use them again. */
const templates = collection<{ id: string; userId: string; content: string }>('opinions', () => [])

answer(processApi.tempList, ({ params, user }) => page(templates.where('userId', user.id).reverse(), params))
answer(processApi.tempSave, ({ params, user }) => {
  const content = params.content.trim()
  if (!content) refuse('请填写意见')
  templates.save({ userId: user.id, content })
})
answer(processApi.deleteTemp, ({ params, user }) => {
  const ownIds = templates.where('userId', user.id).map((one) => one.id)
  templates.remove(params.ids.split(',').filter((id) => ownIds.includes(id)))
})
