import type { AreaCount, TaskCounts, VarietyCount } from '@/api/statistics'
import type { AreaStep } from '@/components/filterForm/areaPath'
import type { DivisionStep } from '@/components/filterForm/areaSteps'
import { openPage } from '@/stack'
import { readJson } from '@/utils/readJson'

/** Which cases a figure of the statistics counts. */
interface Figure {
  /** The area whose figure was tapped. */
  area?: AreaCount
  /** If no single area was tapped: the area chosen in the filter, as the steps from its province down. */
  within?: AreaStep[]
  /** The law type, or a category below one, to which the cases belong. */
  variety?: Pick<VarietyCount, 'varietyTypeId'>
  /** -1 all, 1 simple, 2 general procedure. */
  procedure: number
  range: [begin: string, end: string]
}

export const openCaseList = ({ area, within = [], variety, procedure, range }: Figure) =>
  openPage('pages/index/statisticsCase', {
    ...(area && { areaData: JSON.stringify(area) }),
    ...(variety && { typeData: JSON.stringify(variety) }),
    // In spite of its name this holds the procedure. The law type stands in `typeData`.
    lawType: procedure,
    dateRange: JSON.stringify(range.some(Boolean) ? range : []),
    searchAddress: JSON.stringify(within),
    searchAddressStr: within.at(-1)?.name ?? '',
  })

type Args = Partial<
  Record<'areaData' | 'typeData' | 'lawType' | 'dateRange' | 'searchAddress' | 'searchAddressStr', string>
>

/** The filter with which the list of cases begins, read from the address that `openCaseList` wrote. */
export function readCaseFilter({
  areaData,
  typeData,
  lawType: procedure,
  dateRange,
  searchAddress,
  searchAddressStr,
}: Args) {
  const tapped = readJson<AreaCount>(areaData)
  const [beginDate = '', endDate = ''] = readJson<string[]>(dateRange, [])
  const within = readJson<AreaStep[]>(searchAddress, [])
  const area: DivisionStep[] = tapped
    ? [{ xzqhid: tapped.xzqhid, xzqhmc: tapped.xzqhmc }]
    : within.map(({ name, code }) => ({ xzqhid: code, xzqhmc: name }))
  return {
    area,
    areaText: tapped?.xzqhmc ?? searchAddressStr ?? '',
    query: {
      generalOrSimple: Number(procedure ?? -1),
      // Unlike the argument of that name, this is the law type, or a category below one.
      lawType: readJson<{ varietyTypeId?: string }>(typeData, {}).varietyTypeId ?? '',
      beginDate,
      endDate,
    },
  }
}

/** The slices of the ring chart of tasks, in percent. Unfinished tasks get what the others leave of a hundred. */
export function taskShares(tasks: TaskCounts) {
  const { taskTotal = 0, taskFinishOnTimeCount = 0 } = tasks
  const { taskLateCompletionCount = 0, taskNotFinishCount = 0 } = tasks
  const percent = (count: number) => (taskTotal > 0 ? Math.round((count / taskTotal) * 100) : 0)
  const onTime = percent(taskFinishOnTimeCount)
  const late = percent(taskLateCompletionCount)
  const unfinished = taskTotal > 0 ? Math.max(100 - onTime - late, 0) : 0
  const slice = (label: string, value: number, count: number, colour: string) => ({
    name: `${label}${value}%   ${taskTotal > 0 ? count : 0}件`,
    value,
    colour,
  })
  return [
    slice('按时完成', onTime, taskFinishOnTimeCount, '#52C41A'),
    slice('逾期完成', late, taskLateCompletionCount, '#F89C0D'),
    slice('未完成', unfinished, taskNotFinishCount, '#ED5565'),
  ]
}
