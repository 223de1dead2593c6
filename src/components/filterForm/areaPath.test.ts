import { describe, expect, it } from 'vitest'
import { chosenSteps, useAreaPath, type AreaRow, type AreaStep } from './areaPath'

const tree: Record<string, string[]> = {
  root: ['省甲', '省乙'],
  省甲: ['市一', '市二'],
  市一: ['县一', '县二'],
  市二: ['县三'],
}
const row = (name: string): AreaRow => ({ name, code: name })
const children = async (code: string) => ({ code: 'S0000', data: (tree[code] ?? []).map(row) })
const names = (steps: AreaStep[]) => steps.map((step) => step.name).join('/')

describe('the way down the areas', () => {
  it('drops what lay below a level that is chosen again', async () => {
    const path = useAreaPath({ children })
    await path.open([])
    for (const name of ['省甲', '市一', '县二']) await path.choose(row(name))
    expect(names(path.steps.value)).toBe('省甲/市一/县二/请选择街道')
    await path.reopen(1)
    await path.choose(row('市二'))
    expect(names(path.steps.value)).toBe('省甲/市二/请选择县')
    expect(names(path.rows.value)).toBe('县三')
    expect(names(chosenSteps(path.steps.value))).toBe('省甲/市二')
  })

  it('takes two quick taps on one area for one choice', async () => {
    const path = useAreaPath({ children })
    await path.open([])
    await Promise.all([path.choose(row('省甲')), path.choose(row('省甲'))])
    expect(names(path.steps.value)).toBe('省甲/请选择市')
  })

  it('ends at the last allowed level and keeps its neighbours in view', async () => {
    const path = useAreaPath({ children, levels: 2 })
    await path.open([row('省甲'), row('市一')])
    expect([names(path.steps.value), names(path.rows.value)]).toEqual(['省甲/市一', '市一/市二'])
    await path.choose(row('市二'))
    expect([names(path.steps.value), names(path.rows.value)]).toEqual(['省甲/市二', '市一/市二'])
  })

  it('stays at an area without areas in it, also when it opens there', async () => {
    const path = useAreaPath({ children, staysAtLast: true })
    await path.open([row('省甲'), row('市一'), row('县一')])
    expect([path.current.value, names(path.rows.value)]).toEqual([2, '县一/县二'])
    await path.choose(row('县二'))
    expect([path.current.value, names(path.rows.value)]).toEqual([2, '县一/县二'])
    expect(names(path.steps.value)).toBe('省甲/市一/县二/请选择街道')
  })
})
