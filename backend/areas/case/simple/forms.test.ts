import { expect, it } from 'vitest'
import { formOf, rowForms, readForm, shownValues } from './forms'

const source = (list: object[]) => JSON.stringify({ list })

it('reads a form back, whether its lists are sent as JSON or as lists, and drops options that a field does not offer', () => {
  const licenceForm = rowForms.驾驶证
  const values = {
    drivingName: '陆耕原',
    drivingAuthorizedDrivingModel: 'G1,R',
    drivingValidPeriodEnd: '2022-06-01,2028-06-01',
  }
  const form = formOf(licenceForm, values, [])
  // The last two fields of a driving licence hold lists.
  const [models, period] = form.slice(-2).map(({ options }) => options.defaultValue)
  expect([models, period]).toEqual(['["G1","R"]', '["2022-06-01","2028-06-01"]'])
  const change = (key: string, defaultValue: unknown, isCheck = 1) =>
    form.map((one) =>
      one.key === key ? { ...one, isCheck, options: { ...one.options, defaultValue } } : one,
    )

  const same = readForm(licenceForm, values, source(form))
  expect(shownValues(licenceForm, same.values)).toEqual(shownValues(licenceForm, values))
  const changed = readForm(
    licenceForm,
    values,
    source(change('drivingAuthorizedDrivingModel', ['G2', '没有的'], 0)),
  )
  expect(shownValues(licenceForm, changed.values).drivingAuthorizedDrivingModel).toBe('G2')
  expect(changed.unticked).toEqual(['drivingAuthorizedDrivingModel'])
})

it('sends and reads a selected option by its index, and refuses a form that is no JSON', () => {
  const licenceForm = rowForms.捕捞证
  const form = formOf(licenceForm, { fishingOpType: '拖网' }, [])
  expect(form.find(({ key }) => key === 'fishingOpType')!.options.defaultValue).toBe(2)
  const sent = [{ key: 'fishingOpType', options: { defaultValue: 0 } }]
  expect(readForm(licenceForm, {}, source(sent)).values).toEqual({ fishingOpType: '刺网' })
  expect(() => readForm(licenceForm, {}, 'x')).toThrow('表单数据有误')
})
