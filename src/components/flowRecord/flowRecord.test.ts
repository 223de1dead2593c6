/*
 * Checks on small made-up records that tasks are grouped by step and start time, and that the end
 * day is the date part of the end time.
 */
import { expect, test } from 'vitest'
import type { HistoricTask } from '@/api/workflow'
import { endDay, groupTasks } from './flowRecord'

const task = (activityId: string, startTime: string, assigneeName: string, endTime = ''): HistoricTask => ({
  histIns: { activityId, activityName: activityId, startTime, endTime },
  assigneeName,
  comment: { status: '同意', message: '' },
  durationTime: '',
})

test('tasks of one step that began together form a group, and the latest stands first', () => {
  // The back end answers the earliest task first.
  const record = [
    task('examine', '09:00', 'A'),
    task('approve', '09:00', 'B'),
    task('examine', '09:00', 'C'),
    task('examine', '10:00', 'D'),
  ]
  const groups = groupTasks(record).map((group) => group.map((one) => one.assigneeName))
  // Read from its end, the record gives D, C, B, A. A group keeps the place of its first task, so
  // A joins C ahead of B.
  expect(groups).toEqual([['D'], ['C', 'A'], ['B']])
})

test('a task that goes on has no end', () => {
  expect(endDay(task('a', '09:00', 'A'))).toBe('')
  expect(endDay(task('a', '09:00', 'A', '2026-12-01 10:00:00'))).toBe('2026-12-01')
})
