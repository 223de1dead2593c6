/*
 * Checks how a path of areas grows, is cut and gets its prompt, first with the pure functions and
 * then with `useAreaPath` on a small tree in memory. Each test of the second kind opens its own
 * path, awaits every list and compares the steps, the offered rows and sometimes the current
 * level. Only the mocked `tipFailure` is shared between the tests.
 */
import { describe, expect, it, vi } from 'vitest'
import {
  chooseStep,
  chosenSteps,
  promptAtUnitsLevel,
  useAreaPath,
  type AreaRow,
  type AreaStep,
} from './areaPath'

/**
 * `vi.mock` is moved above the imports, so the mock that its factory uses must be hoisted too.
 * Nothing here clears its calls, and the offline test expects exactly one.
 */
const tipFailure = vi.hoisted(() => vi.fn())
vi.mock('@/services/operations', () => ({ tipFailure }))

/**
 * A name that is no key, such as 县一 or 镇一, gets an empty list. The tests of areas with nothing
 * below them depend on that.
 */
const tree: Record<string, string[]> = {
  root: ['省甲', '省乙'],
  省甲: ['市一', '市二'],
  市一: ['县一', '县二'],
  市二: ['县三'],
  县三: ['镇一', '镇二'],
}
const row = (name: string): AreaRow => ({ name, code: name })
const children = async (code: string) => ({ code: 'S0000', data: (tree[code] ?? []).map(row) })
const names = (steps: AreaStep[]) => steps.map((step) => step.name).join('/')

/** Levels as `path.current` counts them, with the province as 0. */
const COUNTY = 2
const VILLAGE = 4

const wholeAddress = ['省甲', '市一', '县一', '镇一', '村一'].map(row)

// The area that is chosen has the name 新. Here the province is level 0.
it.each([
  [0, 'an empty path', '新/请选择市', []],
  [1, 'a whole address', '省甲/新/请选择县', wholeAddress],
  [2, 'a whole address', '省甲/市一/新/请选择街道', wholeAddress],
  [3, 'a whole address', '省甲/市一/县一/新/请选择村庄', wholeAddress],
  [4, 'a whole address', '省甲/市一/县一/镇一/新', wholeAddress],
])('a choice at level %i turns %s into %s', (level, _, expected, steps) => {
  expect(names(chooseStep(steps, level, row('新')))).toBe(expected)
})

// The officer is prompted only if his address ends exactly at the level of his unit. Here the nation is level 1, so an
// address of 3 areas ends at level 4.
it.each([
  ['county', 4, 3, '请选择街道'],
  ['county', 4, 4, undefined],
  ['county', 4, 1, undefined],
  ['city', 3, 2, '请选择县'],
  ['city', 3, 3, undefined],
])('an officer of a %s (level %i) who has chosen %i areas is prompted: %s', (_, ownLevel, count, prompt) => {
  // For a count of 3 the third area is chosen again at index 2, which appends the prompt 请选择街道.
  // Three areas end at level 3 + 1 = 4, the county's own.
  const last = count - 1
  const steps = chooseStep(wholeAddress.slice(0, last), last, wholeAddress[last])
  expect(promptAtUnitsLevel(steps, ownLevel)).toBe(prompt)
})

describe('the way down the areas', () => {
  it('drops what lay below a level that is chosen again', async () => {
    const path = useAreaPath({ children })
    await path.open([])
    for (const name of ['省甲', '市一', '县二']) await path.choose(row(name))
    expect(names(path.steps.value)).toBe('省甲/市一/县二/请选择街道')
    // Reopening leaves the steps as they are; only the next choice cuts them. It must be awaited,
    // because `choose` takes its level from the list that has arrived.
    await path.reopen(1)
    await path.choose(row('市二'))
    expect(names(path.steps.value)).toBe('省甲/市二/请选择县')
    expect(names(path.rows.value)).toBe('县三')
    expect(names(chosenSteps(path.steps.value))).toBe('省甲/市二')
  })

  it('takes two quick taps on one area for one choice', async () => {
    const path = useAreaPath({ children })
    await path.open([])
    // The second call runs before the first list has come, so the shown level is still 0 and 省甲
    // replaces itself. Counted from `current`, already 1, it would be entered again as a city.
    await Promise.all([path.choose(row('省甲')), path.choose(row('省甲'))])
    expect(names(path.steps.value)).toBe('省甲/请选择市')
  })

  it('ends at the last allowed level and keeps its neighbours in view', async () => {
    const path = useAreaPath({ children, levels: 2 })
    await path.open([row('省甲'), row('市一')])
    expect([names(path.steps.value), names(path.rows.value)]).toEqual(['省甲/市一', '市一/市二'])
    // With two levels, index 1 is the last one: `choose` returns before loading, so the rows stay.
    await path.choose(row('市二'))
    expect([names(path.steps.value), names(path.rows.value)]).toEqual(['省甲/市二', '市一/市二'])
  })

  it('stays on the level of an area without areas in it and lists its neighbours, also when it opens there', async () => {
    const path = useAreaPath({ children, keepsNeighbours: true })
    // The list below 县一 is empty, so the level falls from 3 back to 2. As no rows are there yet,
    // the neighbours are loaded as well.
    await path.open([row('省甲'), row('市一'), row('县一')])
    expect([path.current.value, names(path.rows.value)]).toEqual([COUNTY, '县一/县二'])
    await path.choose(row('县二'))
    expect([path.current.value, names(path.rows.value)]).toEqual([COUNTY, '县一/县二'])
    expect(names(path.steps.value)).toBe('省甲/市一/县二/请选择街道')
  })

  it('goes on to the prompt for a village in a township that lists none, and keeps the townships to choose from', async () => {
    const path = useAreaPath({ children, keepsNeighbours: true })
    await path.open([row('省甲'), row('市二'), row('县三')])
    // The second round shows that 镇二 replaces 镇一: `current` is 4, but the rows still belong to
    // level 3, where the choice is entered.
    for (const name of ['镇一', '镇二']) {
      await path.choose(row(name))
      expect([path.current.value, names(path.rows.value)]).toEqual([VILLAGE, '镇一/镇二'])
      expect(names(path.steps.value)).toBe(`省甲/市二/县三/${name}/请选择村庄`)
    }
  })

  it('begins with the whole way to an area of which only the last level is known', async () => {
    const pathTo = async () => ({ code: 'S0000', data: [row('省甲'), row('市一')] })
    const path = useAreaPath({ children, pathTo })
    // 市一 alone first counts as level 0 with a prompt at 1. The loaded path moves the prompt to 2,
    // so the list is requested again for that level.
    await path.open([row('市一')])
    expect([names(path.steps.value), names(path.rows.value)]).toEqual(['省甲/市一/请选择县', '县一/县二'])
  })

  it('begins at the top if only the code of an area is known and its path doesn’t load', async () => {
    const path = useAreaPath({ children, pathTo: async () => ({ failed: true }) })
    // A step without a name is left out of the path, so the list starts from the root.
    await path.open([{ name: '', code: '县一' }])
    expect([path.steps.value, names(path.rows.value)]).toEqual([[], '省甲/省乙'])
  })

  it('tells of areas that did not come, and keeps the others to choose from', async () => {
    let isOffline = false
    const path = useAreaPath({ children: async (code) => (isOffline ? { failed: true } : children(code)) })
    await path.open([])
    isOffline = true
    // The failed list leaves the provinces and their level in place, which is why the same tap can
    // be repeated once the connection is back.
    await path.choose(row('省甲'))
    expect(tipFailure).toHaveBeenCalledOnce()
    isOffline = false
    await path.choose(row('省甲'))
    expect(names(path.rows.value)).toBe('市一/市二')
  })
})
