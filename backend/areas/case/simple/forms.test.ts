import { expect, it } from 'vitest'
import { formOf, rowForms, readForm, shownValues } from './forms'

const sentForm = (list: object[]) => JSON.stringify({ list })
const noneUnticked: string[] = []

it('a licence keeps what the officer leaves as it is, and takes his new options and ticks', () => {
  const licenceForm = rowForms.驾驶证
  const values = {
    drivingName: '陆耕原',
    drivingAuthorizedDrivingModel: 'G1,R',
    drivingValidPeriodEnd: '2022-06-01,2028-06-01',
  }
  const form = formOf(licenceForm, values, noneUnticked)
  // The last two fields of a driving licence hold lists.
  const [models, period] = form.slice(-2).map(({ options }) => options.defaultValue)
  expect([models, period]).toEqual(['["G1","R"]', '["2022-06-01","2028-06-01"]'])

  const unchanged = readForm(licenceForm, values, sentForm(form))
  expect(shownValues(licenceForm, unchanged.values)).toEqual(shownValues(licenceForm, values))

  // The officer chooses other models and takes the field's tick away. This time the app sends a list, not JSON.
  const changedForm = form.map((one) =>
    one.key === 'drivingAuthorizedDrivingModel'
      ? { ...one, isCheck: 0, options: { ...one.options, defaultValue: ['G2', '没有的'] } }
      : one,
  )
  const changed = readForm(licenceForm, values, sentForm(changedForm))
  // "没有的" is dropped, because the field doesn't offer it.
  expect(shownValues(licenceForm, changed.values).drivingAuthorizedDrivingModel).toBe('G2')
  expect(changed.unticked).toEqual(['drivingAuthorizedDrivingModel'])
})

it('sends and reads a selected option by its index, and refuses a form that is no JSON', () => {
  const licenceForm = rowForms.捕捞证
  // The options begin with 刺网, 围网, 拖网.
  const form = formOf(licenceForm, { fishingOpType: '拖网' }, noneUnticked)
  expect(form.find(({ key }) => key === 'fishingOpType')!.options.defaultValue).toBe(2)
  const sent = [{ key: 'fishingOpType', options: { defaultValue: 0 } }]
  expect(readForm(licenceForm, {}, sentForm(sent)).values).toEqual({ fishingOpType: '刺网' })
  expect(() => readForm(licenceForm, {}, 'x')).toThrow('表单数据有误')
})
