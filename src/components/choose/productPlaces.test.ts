import { expect, it, vi } from 'vitest'
import { gpBasicApi } from '@/api/case/investigation'
import { setOperationSender, SUCCESS, type Envelope } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { noProduct } from '@/rules/products'
import { productSaver } from './productPlaces'

// The open case is a fine on the spot.
vi.mock('@/services/openCase', () => ({
  caseReference: () => ({ simpleProcedureId: '1' }),
  currentInvestigation: () => undefined,
}))
vi.mock('@/services/operations', () => ({ tipFailure() {} }))

const quantities = { number: '', unit: '', sampleNum: '', sampleBaseNum: '' }
const productNamed = (name: string) => ({ ...noProduct, ...quantities, name })

it('replaces a product of a fine that was stored although no answer came', async () => {
  const lost = { lost: true, officerKnows: true } as const
  const saves: Envelope[] = [lost, { code: SUCCESS }, { code: SUCCESS }]
  const removedIds: string[] = []
  setOperationSender(({ path }, params) => {
    if (path === summaryProcedureApi.saveSimpleProduct.path) return Promise.resolve(saves.shift()!)
    if (path === summaryProcedureApi.deleteSimpleProduct.path) removedIds.push((params as { id: string }).id)
    const data =
      path === gpBasicApi.gpProofProduct.path ? [{ ...productNamed('杀虫剂'), id: '7' }] : undefined
    return Promise.resolve({ code: SUCCESS, data })
  })
  const save = productSaver('case', '', 'typed')
  expect(await save(productNamed('杀虫剂'))).toBeUndefined()
  expect(await save(productNamed('除草剂'))).toMatchObject({ name: '除草剂' })
  expect(removedIds).toEqual(['7'])
})
