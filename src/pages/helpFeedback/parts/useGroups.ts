import { shallowRef } from 'vue'
import { helpFeedbackApi, type HelpEntry } from '@/api/helpFeedback'
import { ok } from '@/api/operation'
import { useLoads } from '@/components/useLoads'
import { withLoading } from '@/utils/tipTool'

/** A topic's groups with their questions. */
export function useGroups(parentId: string) {
  const groups = shallowRef<HelpEntry[]>([])
  const load = useLoads(async () => {
    const reply = await helpFeedbackApi.getByParentId({ parentId, onlyNextLevel: 0 })
    if (ok(reply)) groups.value = reply.data
    return reply
  })
  withLoading(load)
  return groups
}
