import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { SUCCESS, setOperationSender } from '@/api/operation'
import { respCode } from '@/utils/respCode'
import { useNumber } from './useNumber'

const { tips, closePage } = vi.hoisted(() => ({ tips: [] as string[], closePage: [] as (() => void)[] }))
vi.mock('@/utils/tipTool', () => ({ tip: (text: string) => tips.push(text) }))
vi.mock('@/services/operations', () => ({ tipFailure: vi.fn() }))
vi.mock('@/services/session', () => ({ currentUser: () => ({ companyDTO: { id: '1', caseConfig: 2 } }) }))
vi.mock('@/stack', () => ({ onClose: (run: () => void) => closePage.push(run) }))

it('neither claims nor gives back a number that the back end has not answered', async () => {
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
    write: (changed) => (values = { ...values, ...changed }),
    lawType: () => '种子',
    mark: () => '封',
    reportsUse: true,
    next: async () => ({ code: SUCCESS, data: '' }),
  })
  document.state = 'ready'
  await nextTick()

  values = { ...values, year: '2027' }
  number.followTypedYear('year')
  await vi.waitFor(() => expect(tips).toEqual(['取号失败']))
  await number.onRefused(respCode.NUMBER_TAKEN)
  expect(tips).toEqual(['取号失败', '取号失败'])
  closePage.forEach((run) => run())
  expect(givenBack).toEqual(['7'])
})
