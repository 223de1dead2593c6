import { aiDialogApi, type AiModule } from '@/api/assistant'

/** The least number of characters that makes a text worth learning from. */
const ENOUGH = 140

/**
 * Gives a long text to the writing assistant, which learns from it for later cases of the same act. Nobody waits for
 * that.
 */
export function teachAssistant(aiModule: AiModule, behaviorId = '', template = '') {
  if (behaviorId && template.length >= ENOUGH)
    aiDialogApi.saveTemplate({ aiModule, source: 'user', behaviorId, template })
}
