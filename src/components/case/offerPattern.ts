import { aiDialogApi, type AiModule } from '@/api/assistant'

const ENOUGH = 140

/** A text that tells enough may help the assistant with later cases of the same act; nobody waits for that. */
export function offerPattern(aiModule: AiModule, behaviorId = '', template = '') {
  if (behaviorId && template.length >= ENOUGH)
    aiDialogApi.saveTemplate({ aiModule, source: 'user', behaviorId, template })
}
