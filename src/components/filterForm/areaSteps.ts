import type { Division } from '@/api/area'

/** One step of a way down the divisions; without an id it only says what is to be chosen. */
export type DivisionStep = Partial<Division> & { xzqhmc: string; code?: string; name?: string }

export interface AreaSteps {
  steps: DivisionStep[]
  current: number
  offered: Division[]
  /** The division whose own divisions are on their way. */
  loadingId?: string
}

export type AreaEvent =
  | { type: 'open'; chosen: DivisionStep[] }
  /** From the province down to what was chosen before. */
  | { type: 'chain'; chain: Division[] }
  | { type: 'choose'; division: Division }
  | { type: 'reopen'; step: number }
  /** Nothing when the list didn't come. */
  | { type: 'list'; divisions?: Division[] }

const LEVELS = 3
const [PROVINCE, COUNTY, TOWNSHIP] = [1, 3, 4]
const prompt = (xzqhmc: string): DivisionStep => ({ xzqhmc })
const levelOf = ({ xzqhjb }: DivisionStep) => Number(xzqhjb)
const idOf = (step: DivisionStep | undefined) => step?.xzqhid ?? step?.xzqhbm

function entry({ xzqhid, xzqhmc, xzqhjb }: Division): DivisionStep {
  return { xzqhid, xzqhbm: xzqhid, code: xzqhid, name: xzqhmc, xzqhmc, xzqhjb }
}

function withChoice(steps: DivisionStep[], current: number, division: Division): DivisionStep[] {
  const chosen = entry(division)
  const level = levelOf(division)
  if (current === 0)
    return level > PROVINCE && level < COUNTY
      ? [steps[0], chosen, prompt('请选择区县')]
      : [chosen, prompt('请选择市')]
  if (current === 1 && level < COUNTY) return [steps[0], chosen]
  return [...steps.slice(0, 2), chosen]
}

/**
 * The steps of the statistics' area filter. The current step moves on as soon as a division is chosen; the
 * list of what lies in it then says whether there is anything to choose.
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
      // Beside a county its neighbours are offered.
      const above = levelOf(last) >= COUNTY ? chain.at(-2) : last
      return { steps: chain, current: chain.length - 1, offered, loadingId: idOf(above) ?? 'root' }
    }
    case 'choose': {
      // What is offered still belongs to the step before.
      if (state.loadingId) return state
      const next = withChoice(steps, current, event.division)
      if (current === LEVELS - 1) return { ...state, steps: next }
      return { steps: next, current: current + 1, offered, loadingId: event.division.xzqhid }
    }
    case 'reopen': {
      const above = event.step ? idOf(steps[event.step - 1]) : 'root'
      return { ...state, current: event.step, loadingId: above }
    }
    case 'list': {
      const { divisions = [] } = event
      const isNew = divisions.length > 0 && levelOf(divisions[0]) !== TOWNSHIP
      // Where there is nothing to choose, the step above stays the current one.
      const stays = divisions.length ? steps[current] : idOf(steps[current])
      return {
        steps: steps.length ? steps : [prompt('请选择省')],
        current: stays ? current : Math.max(current - 1, 0),
        offered: isNew ? divisions : offered,
      }
    }
  }
}
