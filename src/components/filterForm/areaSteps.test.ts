import { expect, it } from 'vitest'
import type { Division } from '@/api/area'
import { nextAreaSteps, type AreaEvent, type AreaSteps } from './areaSteps'

/** The divisions within each division. A name ends with the number of its level. */
const below: Record<string, string[]> = {
  root: ['省1', '独市2'],
  省1: ['市甲2', '市乙2'],
  市甲2: ['县一3', '县二3'],
  市乙2: ['县三3'],
  独市2: ['区一3'],
  县一3: ['镇4'],
  县二3: ['镇4'],
}
const division = (name: string): Division => ({
  xzqhid: name,
  xzqhbm: name,
  xzqhmc: name,
  xzqhjb: name.at(-1)!,
})
const list = (id: string): AreaEvent => ({ type: 'list', divisions: (below[id] ?? []).map(division) })
const open = (...names: string[]): AreaEvent => ({ type: 'open', chosen: names.map(division) })
/** The path from the province down to the division chosen before has been loaded. */
const chain = (...names: string[]): AreaEvent => ({ type: 'chain', chain: names.map(division) })
const choose = (name: string): AreaEvent => ({ type: 'choose', division: division(name) })
const reopen = (step: number): AreaEvent => ({ type: 'reopen', step })

/**
 * What the filter shows after these events: the path with the current step in brackets and, behind "|", the divisions
 * to choose from. Each list that the filter asks for comes before the next event.
 */
function shownAfter(...events: AreaEvent[]) {
  const emptyFilter: AreaSteps = { steps: [], current: 0, offered: [] }
  const { steps, current, offered } = events.reduce((state, event) => {
    const next = nextAreaSteps(state, event)
    return next.loadingId ? nextAreaSteps(next, list(next.loadingId)) : next
  }, emptyFilter)
  const marked = steps.map((step, i) => (i === current ? `[${step.xzqhmc}]` : step.xzqhmc))
  return `${marked.join(' ')} | ${offered.map((one) => one.xzqhmc).join(' ')}`
}

it.each([
  ['nothing chosen', [open()], '[请选择省] | 省1 独市2'],
  ['a province', [open(), choose('省1')], '省1 [请选择市] | 市甲2 市乙2'],
  ['a city', [open(), choose('省1'), choose('市甲2')], '省1 [市甲2] | 县一3 县二3'],
  [
    'a county, whose towns are not offered',
    [open(), choose('省1'), choose('市甲2'), choose('县一3')],
    '省1 市甲2 [县一3] | 县一3 县二3',
  ],
  [
    'another county',
    [open(), choose('省1'), choose('市甲2'), choose('县一3'), choose('县二3')],
    '省1 市甲2 [县二3] | 县一3 县二3',
  ],
  [
    'a county without towns',
    [open(), choose('省1'), choose('市乙2'), choose('县三3')],
    '省1 市乙2 [县三3] | 县三3',
  ],
  [
    'a city that stands beside the provinces',
    [open(), choose('独市2')],
    '请选择省 [独市2] 请选择区县 | 区一3',
  ],
  [
    'a city beside the provinces, in place of a province',
    [open(), choose('省1'), reopen(0), choose('独市2')],
    '请选择省 [独市2] 请选择区县 | 区一3',
  ],
  [
    'a county of a city beside the provinces',
    [open(), choose('独市2'), choose('区一3')],
    '请选择省 独市2 [区一3] | 区一3',
  ],
  [
    'a city beside the provinces, whose step is tapped again after the first one',
    [open(), choose('独市2'), reopen(0), reopen(1)],
    '请选择省 [独市2] 请选择区县 | 区一3',
  ],
  ['opened with a province', [open('省1'), chain('省1')], '[省1] | 市甲2 市乙2'],
  // The province's step is still the current one. A city that is chosen there gets a prompt for the county below it.
  // One that is chosen on its own step gets none.
  [
    'opened with a province, then a city chosen',
    [open('省1'), chain('省1'), choose('市甲2')],
    '省1 [市甲2] 请选择区县 | 县一3 县二3',
  ],
  [
    'opened with a province, then a city and a county chosen',
    [open('省1'), chain('省1'), choose('市甲2'), choose('县二3')],
    '省1 市甲2 [县二3] | 县一3 县二3',
  ],
  [
    'opened with a county, whose province and city are loaded',
    [open('县一3'), chain('省1', '市甲2', '县一3')],
    '省1 市甲2 [县一3] | 县一3 县二3',
  ],
  [
    'opened with a county, then another city chosen',
    [open('县一3'), chain('省1', '市甲2', '县一3'), reopen(1), choose('市乙2')],
    '省1 [市乙2] | 县三3',
  ],
  [
    'opened with a province, for which the back end answers an empty path',
    [open('省1'), chain()],
    '[省1] | ',
  ],
])('the path and the choices after: %s', (_, events, expected) => {
  expect(shownAfter(...events)).toBe(expected)
})

it('a second tap changes nothing before the next list has come, and the choices stay if it never comes', () => {
  const provinces = [open(), list('root')].reduce(nextAreaSteps, { steps: [], current: 0, offered: [] })
  const chosen = nextAreaSteps(provinces, choose('省1'))
  expect(nextAreaSteps(chosen, choose('省1'))).toBe(chosen)

  const failedList: AreaEvent = { type: 'list' }
  const inCity = [list('省1'), choose('市甲2'), failedList].reduce(nextAreaSteps, chosen)
  expect(inCity.steps.map((step) => step.xzqhmc)).toEqual(['省1', '市甲2'])
  expect([inCity.current, inCity.offered]).toEqual([1, ['市甲2', '市乙2'].map(division)])
})
