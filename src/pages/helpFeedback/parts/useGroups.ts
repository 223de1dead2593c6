import { shallowRef } from 'vue'
import { helpFeedbackApi, type HelpEntry } from '@/api/helpFeedback'
import { ok } from '@/api/operation'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'

/** A topic's groups with their questions. */
export function useGroups(parentId: string) {
  const groups = shallowRef<HelpEntry[]>([])
  withLoading(helpFeedbackApi.getByParentId({ parentId, onlyNextLevel: 0 })).then((reply) => {
    if (ok(reply)) groups.value = reply.data
    else tipFailure(reply)
  })
  return groups
}
