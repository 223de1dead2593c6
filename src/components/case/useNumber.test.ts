import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { SUCCESS, setOperationSender } from '@/api/operation'
import { respCode } from '@/utils/respCode'
import { useNumber } from './useNumber'

const { tips, closeHandlers } = vi.hoisted(() => ({
  tips: [] as string[],
  closeHandlers: [] as (() => void)[],
}))
vi.mock('@/utils/tipTool', () => ({ tip: (text: string) => tips.push(text) }))
vi.mock('@/services/operations', () => ({ tipFailure: vi.fn() }))
// With a `caseConfig` of 2, the back end proposes the unit's numbers.
vi.mock('@/services/session', () => ({ currentUser: () => ({ companyDTO: { id: '1', caseConfig: 2 } }) }))
vi.mock('@/stack', () => ({ onClose: (run: () => void) => closeHandlers.push(run) }))

it('neither announces nor gives back a new number if the back end answers none', async () => {
  // Giving a number back is the only operation that is sent in this test.
  const givenBack: unknown[] = []
  setOperationSender(async (_, params) => {
    givenBack.push((params as { no: string }).no)
    return { code: SUCCESS }
  })
  const document = reactive({ id: '', state: 'loading' })
  let values = { area: '川', organ: '农', year: '2026', no: '7' }
  const number = useNumber<keyof typeof values>(document, {
    writCode: 'code',
    fields: ['area', 'organ', 'year', 'no'],
    values: () => values,
    storedValues: () => undefined,
    write: (changed) => (values = { ...values, ...changed }),
    lawType: () => '种子',
    mark: () => '封',
    reportsUse: true,
    next: async () => ({ code: SUCCESS, data: '' }),
  })
  document.state = 'ready'
  await nextTick()

  // For another year the form gives back its number 7 and asks for a new one, but `next` answers none.
  values = { ...values, year: '2027' }
  number.followTypedYear('year')
  await vi.waitFor(() => expect(tips).toEqual(['取号失败']))

  // A colleague has the number by now, so the save is refused. Again `next` answers none.
  await number.onRefused(respCode.NUMBER_TAKEN)
  expect(tips).toEqual(['取号失败', '取号失败'])

  // A form that closes gives back the number that is reserved for it. This one has none any more.
  closeHandlers.forEach((run) => run())
  expect(givenBack).toEqual(['7'])
})

it('gives back a number that comes only after the officer has corrected the year', async () => {
  const givenBack: string[] = []
  setOperationSender(async (_, params) => {
    const { year, no } = params as { year: string; no: string }
    givenBack.push(`${year}-${no}`)
    return { code: SUCCESS }
  })
  const document = reactive({ id: '1', state: 'loading' })
  const stored = { area: '川', organ: '农', year: '2026', no: '7' }
  let values = stored
  let answerNext = (_: { code: string; data: string }) => {}
  const number = useNumber<keyof typeof values>(document, {
    writCode: 'code',
    fields: ['area', 'organ', 'year', 'no'],
    values: () => values,
    storedValues: () => stored,
    write: (changed) => (values = { ...values, ...changed }),
    lawType: () => '种子',
    mark: () => '封',
    reportsUse: true,
    next: () => new Promise((resolve) => (answerNext = resolve)),
  })
  document.state = 'ready'
  await nextTick()

  values = { ...values, year: '2062' }
  const slip = number.followTypedYear('year')
  values = { ...values, year: '2026' }
  await number.followTypedYear('year')
  answerNext({ code: SUCCESS, data: '1' })
  await slip
  expect(values).toMatchObject({ year: '2026', no: '7' })
  expect(givenBack).toEqual(['2062-1'])
})
