import { expect, it } from 'vitest'
import { formOf, rowForms, readForm, shownValues } from './forms'

const source = (list: object[]) => JSON.stringify({ list })

it('a form comes back as it was given, whichever way lists travel, and shows what was changed', () => {
  const kind = rowForms.驾驶证
  const values = {
    drivingName: '陆耕原',
    drivingAuthorizedDrivingModel: 'G1,R',
    drivingValidPeriodEnd: '2022-06-01,2028-06-01',
  }
  const form = formOf(kind, values, [])
  const [models, period] = form.slice(-2).map(({ options }) => options.defaultValue)
  expect([models, period]).toEqual(['["G1","R"]', '["2022-06-01","2028-06-01"]'])
  const change = (key: string, defaultValue: unknown, isCheck = 1) =>
    form.map((one) =>
      one.key === key ? { ...one, isCheck, options: { ...one.options, defaultValue } } : one,
    )

  const same = readForm(kind, values, source(form))
  expect(shownValues(kind, same.values)).toEqual(shownValues(kind, values))
  const changed = readForm(kind, values, source(change('drivingAuthorizedDrivingModel', ['G2', '没有的'], 0)))
  expect(shownValues(kind, changed.values).drivingAuthorizedDrivingModel).toBe('G2')
  expect(changed.unticked).toEqual(['drivingAuthorizedDrivingModel'])
})

it('what is chosen from a list travels as its place there', () => {
  const kind = rowForms.捕捞证
  const form = formOf(kind, { fishingOpType: '拖网' }, [])
  expect(form.find(({ key }) => key === 'fishingOpType')!.options.defaultValue).toBe(2)
  const sent = [{ key: 'fishingOpType', options: { defaultValue: 0 } }]
  expect(readForm(kind, {}, source(sent)).values).toEqual({ fishingOpType: '刺网' })
  expect(() => readForm(kind, {}, 'x')).toThrow('表单数据有误')
})
