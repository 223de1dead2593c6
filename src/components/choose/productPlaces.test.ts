/*
 * Runs the savers that `productSaver` makes against a fake operation sender, to check which
 * requests reach each place. Each test first sets the ids in the shared `openCase`, because they
 * decide between the operations of an investigation and those of a fine on the spot. Then it
 * installs its own sender, and only after that saves.
 */
import { expect, it, vi } from 'vitest'
import { gpBasicApi } from '@/api/case/investigation'
import { proofSealDeciApi } from '@/api/case/sealDecision'
import { setOperationSender, SUCCESS, type Envelope } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { noProduct } from '@/rules/products'
import { productSaver } from './productPlaces'

/**
 * The mocked functions read this one object, so tests must assign into it and set both ids, or
 * those of the test before would remain.
 */
const openCase = vi.hoisted(() => ({ gpId: '', simpleProcedureId: '' }))
vi.mock('@/services/openCase', () => ({
  caseReference: () => openCase,
  currentInvestigation: () => (openCase.gpId ? { id: 'basic' } : undefined),
}))
vi.mock('@/services/operations', () => ({ tipFailure() {} }))

const quantities = { number: '', unit: '', sampleNum: '', sampleBaseNum: '' }
const productNamed = (name: string) => ({ ...noProduct, ...quantities, name })

it('a product that was stored although no answer came is replaced when the officer corrects it', async () => {
  Object.assign(openCase, { gpId: '', simpleProcedureId: '1' })
  const lostAnswer = { lost: true, officerKnows: true } as const
  // After the lost answer nobody knows whether the product was stored. So it is saved again as it was, to learn its id,
  // and removed. Only then the corrected one is saved.
  const answersToSaves: Envelope[] = [lostAnswer, { code: SUCCESS }, { code: SUCCESS }]
  const removedIds: string[] = []
  setOperationSender(({ path }, params) => {
    if (path === summaryProcedureApi.saveSimpleProduct.path) return Promise.resolve(answersToSaves.shift()!)
    if (path === summaryProcedureApi.deleteSimpleProduct.path) removedIds.push((params as { id: string }).id)
    // The row's printed texts equal those of the first product. By them `removeUncorrected` finds
    // id 7; a differing name would leave the row in place.
    const data =
      path === gpBasicApi.gpProofProduct.path ? [{ ...productNamed('杀虫剂'), id: '7' }] : undefined
    return Promise.resolve({ code: SUCCESS, data })
  })
  const noDocument = ''
  // With 'stored' there would be no guard, and `changeInSimpleCase` would take the product
  // instead.
  const save = productSaver('case', noDocument, 'typed')
  expect(await save(productNamed('杀虫剂'))).toBeUndefined()
  expect(await save(productNamed('除草剂'))).toMatchObject({ name: '除草剂' })
  expect(removedIds).toEqual(['7'])
})

it('corrects a product in a sealing decision, and leaves the product of the case with the same id alone', async () => {
  Object.assign(openCase, { gpId: '2', simpleProcedureId: '' })
  const sentIds: Record<string, unknown> = {}
  setOperationSender(({ path }, params) => {
    // 'none' tells a request without an id from an operation that was never called, which stays
    // undefined.
    sentIds[path] = (params as { id?: string }).id ?? 'none'
    return Promise.resolve({ code: SUCCESS, data: {} })
  })
  const save = productSaver('sealDecision', 'decision', 'stored')
  expect(await save({ ...productNamed('杀虫剂'), id: '1001' })).toBeDefined()
  // The case gets the product too, but without this id: there it belongs to another product.
  expect(sentIds[gpBasicApi.gpProofProductSave.path]).toBe('none')
  expect(sentIds[proofSealDeciApi.proSave.path]).toBe('1001')
})
