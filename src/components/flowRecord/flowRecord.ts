import type { HistoricTask } from '@/api/workflow'

/**
 * Groups the tasks of one step that began together, the latest group first. A co-signer who was asked later has a group
 * of his own.
 */
export function groupTasks(tasks: HistoricTask[]): HistoricTask[][] {
  const groups = new Map<string, HistoricTask[]>()
  // The back end answers the earliest task first.
  for (const task of [...tasks].reverse()) {
    const key = task.histIns.activityId + task.histIns.startTime
    groups.set(key, [...(groups.get(key) ?? []), task])
  }
  return [...groups.values()]
}

/** The day on which a task ended; one that goes on has none. */
export function endDay({ histIns }: HistoricTask) {
  return histIns.endTime ? histIns.endTime.slice(0, 10) : ''
}
