import type { AreaCount, TaskCounts, VarietyCount } from '@/api/statistics'
import type { DivisionStep } from '@/components/filterForm/areaSteps'
import { openPage } from '@/stack'
import { readJson } from '@/utils/readJson'

/** What a figure counts, as its cases are asked for. */
interface Figure {
  area?: AreaCount
  /** Where no single area was tapped. */
  within?: DivisionStep[]
  variety?: Pick<VarietyCount, 'varietyTypeId'>
  procedure: number
  range: [begin: string, end: string]
}

/** The cases behind a figure. */
export const openCaseList = ({ area, within = [], variety, procedure, range }: Figure) =>
  openPage('pages/index/statisticsCase', {
    ...(area && { areaData: JSON.stringify(area) }),
    ...(variety && { typeData: JSON.stringify(variety) }),
    lawType: procedure,
    dateRange: JSON.stringify(range.some(Boolean) ? range : []),
    searchAddress: JSON.stringify(within),
    searchAddressStr: within.at(-1)?.name ?? '',
  })

type Args = Partial<
  Record<'areaData' | 'typeData' | 'lawType' | 'dateRange' | 'searchAddress' | 'searchAddressStr', string>
>

/** What `openCases` wrote into the address: how the list begins. */
export function readCaseFilter({
  areaData,
  typeData,
  lawType,
  dateRange,
  searchAddress,
  searchAddressStr,
}: Args) {
  const tapped = readJson<AreaCount>(areaData)
  const [beginDate = '', endDate = ''] = readJson<string[]>(dateRange, [])
  const within = readJson<DivisionStep[]>(searchAddress, [])
  const area: DivisionStep[] = tapped
    ? [{ xzqhid: tapped.xzqhid, xzqhmc: tapped.xzqhmc, code: tapped.xzqhid }]
    : within.map((step) => ({ ...step, xzqhid: step.code, xzqhmc: step.name ?? '' }))
  return {
    area,
    areaText: tapped?.xzqhmc ?? searchAddressStr ?? '',
    query: {
      generalOrSimple: Number(lawType ?? -1),
      lawType: readJson<{ varietyTypeId?: string }>(typeData, {}).varietyTypeId ?? '',
      beginDate,
      endDate,
    },
  }
}

/** The shares of the tasks' ring; what is left of a hundred is not finished. */
export function taskShares(tasks: TaskCounts) {
  const { taskTotal = 0, taskFinishOnTimeCount = 0 } = tasks
  const { taskLateCompletionCount = 0, taskNotFinishCount = 0 } = tasks
  const percent = (count: number) => (taskTotal > 0 ? Math.round((count / taskTotal) * 100) : 0)
  const [onTime, late] = [percent(taskFinishOnTimeCount), percent(taskLateCompletionCount)]
  const open = taskTotal > 0 ? Math.max(100 - onTime - late, 0) : 0
  const slice = (what: string, value: number, count: number, colour: string) => ({
    name: `${what}${value}%   ${taskTotal > 0 ? count : 0}件`,
    value,
    colour,
  })
  return [
    slice('按时完成', onTime, taskFinishOnTimeCount, '#52C41A'),
    slice('逾期完成', late, taskLateCompletionCount, '#F89C0D'),
    slice('未完成', open, taskNotFinishCount, '#ED5565'),
  ]
}
