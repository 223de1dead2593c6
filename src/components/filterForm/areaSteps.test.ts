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
const chain = (...names: string[]): AreaEvent => ({ type: 'chain', chain: names.map(division) })
const choose = (name: string): AreaEvent => ({ type: 'choose', division: division(name) })
const reopen = (step: number): AreaEvent => ({ type: 'reopen', step })

/** Each list that is asked for comes before the next event. */
function run(...events: AreaEvent[]) {
  const begun: AreaSteps = { steps: [], current: 0, offered: [] }
  const { steps, current, offered } = events.reduce((state, event) => {
    const next = nextAreaSteps(state, event)
    return next.loadingId ? nextAreaSteps(next, list(next.loadingId)) : next
  }, begun)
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
    'a county without towns stays chosen',
    [open(), choose('省1'), choose('市乙2'), choose('县三3')],
    '省1 市乙2 [县三3] | 县三3',
  ],
  ['a city at the top', [open(), choose('独市2')], '请选择省 [独市2] 请选择区县 | 区一3'],
  [
    'a city at the top, in place of a province',
    [open(), choose('省1'), reopen(0), choose('独市2')],
    '请选择省 [独市2] 请选择区县 | 区一3',
  ],
  [
    'its county takes the place of the prompt',
    [open(), choose('独市2'), choose('区一3')],
    '请选择省 独市2 [区一3] | 区一3',
  ],
  [
    'its step tapped again after the first one',
    [open(), choose('独市2'), reopen(0), reopen(1)],
    '请选择省 [独市2] 请选择区县 | 区一3',
  ],
  ['opened at a province', [open('省1'), chain('省1')], '[省1] | 市甲2 市乙2'],
  // Here the city is chosen on the first step, which adds a prompt for the county. The second step adds none.
  [
    'opened there, then a city',
    [open('省1'), chain('省1'), choose('市甲2')],
    '省1 [市甲2] 请选择区县 | 县一3 县二3',
  ],
  [
    'opened there, then a county',
    [open('省1'), chain('省1'), choose('市甲2'), choose('县二3')],
    '省1 市甲2 [县二3] | 县一3 县二3',
  ],
  [
    'opened at a county, of which only the last step was known',
    [open('县一3'), chain('省1', '市甲2', '县一3')],
    '省1 市甲2 [县一3] | 县一3 县二3',
  ],
  [
    'a step above chosen again',
    [open('县一3'), chain('省1', '市甲2', '县一3'), reopen(1), choose('市乙2')],
    '省1 [市乙2] | 县三3',
  ],
  ['opened where the chain is unknown', [open('省1'), chain()], '[省1] | '],
])('%s', (_, events, expected) => {
  expect(run(...events)).toBe(expected)
})

it('a second tap before the list is there, and a list that never comes, change nothing', () => {
  const provinces = [open(), list('root')].reduce(nextAreaSteps, { steps: [], current: 0, offered: [] })
  const chosen = nextAreaSteps(provinces, choose('省1'))
  expect(nextAreaSteps(chosen, choose('省1'))).toBe(chosen)
  const inCity = [list('省1'), choose('市甲2'), { type: 'list' } as const].reduce(nextAreaSteps, chosen)
  expect(inCity.steps.map((step) => step.xzqhmc)).toEqual(['省1', '市甲2'])
  expect([inCity.current, inCity.offered]).toEqual([1, ['市甲2', '市乙2'].map(division)])
})
