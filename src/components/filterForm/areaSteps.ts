import type { Division } from '@/api/area'

/**
 * One level of a path down the divisions of the country. A step without an id is a prompt, such as "请选择市". A step
 * that the officer has chosen repeats its id and name as `code` and `name`, as other area filters call them.
 */
export type DivisionStep = Partial<Division> & { xzqhmc: string; code?: string; name?: string }

/** The state of the area filter. */
export interface AreaSteps {
  steps: DivisionStep[]
  /** The index of the marked step. What the officer confirms is the path up to it. */
  current: number
  offered: Division[]
  /** The id of the division whose own divisions are being loaded. */
  loadingId?: string
}

export type AreaEvent =
  | { type: 'open'; chosen: DivisionStep[] }
  /** The path to the division that was chosen before has been loaded. */
  | { type: 'chain'; chain: Division[] }
  | { type: 'choose'; division: Division }
  | { type: 'reopen'; step: number }
  /** The divisions to choose from have been loaded. If `divisions` is missing, loading has failed. */
  | { type: 'list'; divisions?: Division[] }

/** The index of the last step, on which a county is chosen. */
const LAST_STEP = 2
/** Numbers of levels, as the back end has them in `xzqhjb`. */
const PROVINCE = 1
const CITY = 2
const COUNTY = 3
const TOWNSHIP = 4
const prompt = (xzqhmc: string): DivisionStep => ({ xzqhmc })
const levelOf = ({ xzqhjb }: DivisionStep) => Number(xzqhjb)

function stepOf({ xzqhid, xzqhmc, xzqhjb }: Division): DivisionStep {
  return { xzqhid, xzqhbm: xzqhid, code: xzqhid, name: xzqhmc, xzqhmc, xzqhjb }
}

/** The path after a division was chosen on the current step. */
function withChoice({ steps, current, offered }: AreaSteps, division: Division): DivisionStep[] {
  const chosen = stepOf(division)
  const level = levelOf(division)
  if (current === 0) {
    if (level !== CITY) return [chosen, prompt('请选择市')]
    // The first step offers a city if the filter was opened with its province chosen, or if the city stands beside the
    // provinces.
    const isBesideProvinces = offered.some((one) => levelOf(one) === PROVINCE)
    const province = isBesideProvinces ? prompt('请选择省') : steps[0]
    return [province, chosen, prompt('请选择区县')]
  }
  // A city chosen on its own step gets no prompt below it: it stays current while its counties are offered.
  if (current === 1 && level < COUNTY) return [steps[0], chosen]
  return [...steps.slice(0, 2), chosen]
}

/**
 * The next state of the statistics' area filter after an event. The current step moves on as soon as a division is
 * chosen, and back again if the next list then shows that the path has no step there.
 */
export function nextAreaSteps(state: AreaSteps, event: AreaEvent): AreaSteps {
  const { steps, current, offered } = state
  switch (event.type) {
    case 'open':
      return event.chosen.length
        ? { steps: event.chosen, current: event.chosen.length - 1, offered: [] }
        : { steps: [], current: 0, offered: [], loadingId: 'root' }
    case 'chain': {
      const { chain } = event
      if (!chain.length) return state
      const last = chain.at(-1)!
      // For a county its neighbours are offered, not its townships.
      const parent = levelOf(last) >= COUNTY ? chain.at(-2) : last
      return { steps: chain, current: chain.length - 1, offered, loadingId: parent?.xzqhid ?? 'root' }
    }
    case 'choose': {
      // Until the next list has been loaded, the offered divisions belong to the step before.
      if (state.loadingId) return state
      const next = withChoice(state, event.division)
      if (current === LAST_STEP) return { ...state, steps: next }
      return { steps: next, current: current + 1, offered, loadingId: event.division.xzqhid }
    }
    case 'reopen': {
      // Above a city that stands beside the provinces there is only a prompt. The city's own counties are offered then.
      const parentId = event.step ? (steps[event.step - 1].xzqhid ?? steps[event.step].xzqhid) : 'root'
      return { ...state, current: event.step, loadingId: parentId }
    }
    case 'list': {
      const { divisions = [] } = event
      // The filter ends at the counties, so their townships aren't offered.
      const canBeOffered = divisions.length > 0 && levelOf(divisions[0]) !== TOWNSHIP
      // After a choice `current` has moved on. It moves back if the path has no step there: the counties of a city are
      // offered while the city is still current. A mere prompt counts as a step only if there are divisions to choose
      // from.
      const hasCurrentStep = divisions.length ? steps[current] : steps[current]?.xzqhid
      return {
        steps: steps.length ? steps : [prompt('请选择省')],
        current: hasCurrentStep ? current : Math.max(current - 1, 0),
        offered: canBeOffered ? divisions : offered,
      }
    }
  }
}
