import { expect, it } from 'vitest'
import { taskShares } from './statistics'

it.each([
  [[8, 5, 2, 1], [63, 25, 12], '按时完成63%   5件'],
  // Both shares are rounded up to more than a hundred together. The rest is 0, not negative.
  [[8, 5, 3, 0], [63, 38, 0], '按时完成63%   5件'],
  [[100, 29, 0, 71], [29, 0, 71], '按时完成29%   29件'],
  [[0, 3, 2, 1], [0, 0, 0], '按时完成0%   0件'],
] as const)(
  '%j tasks (all, on time, late, unfinished) are shown as %j percent',
  ([taskTotal, onTime, late, unfinished], shares, first) => {
    const slices = taskShares({
      taskTotal,
      taskFinishOnTimeCount: onTime,
      taskLateCompletionCount: late,
      taskNotFinishCount: unfinished,
      illegalCount: 0,
    })
    expect(slices.map((one) => one.value)).toEqual(shares)
    expect(slices[0].name).toBe(first)
  },
)
