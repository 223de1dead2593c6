import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { gpBasicApi } from '@/api/case/investigation'
import { productApi } from '@/api/product'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { noProduct } from '@/rules/products'
import { resetCollections } from '../server/collection'
import { createServer } from '../server/server'
import { signIn as signInTo } from '../server/testing'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)
const signIn = (officer: number) => signInTo(app, officer)

type Ask = Awaited<ReturnType<typeof signIn>>
/** The pesticides that an officer finds by a text. */
const find = async (ask: Ask, searchKey: string) =>
  (await ask(productApi.productList, { searchKey, lawTypeCode: '2', current: 1, size: 15 })).data.records

it('a unit finds the products that its officers have entered, and nobody changes a registered one', async () => {
  const [officer, colleague, outsider] = await Promise.all([1, 4, 12].map(signIn))
  const typed = { name: '自配药', productCode: '无', company: '罗满仓', lawTypeCode: '2', batch: '2026-3-1' }
  await officer(productApi.productSave, typed)
  // The colleague enters the same product again, so his entry replaces the first one. A batch isn't kept.
  await colleague(productApi.productSave, { ...typed, spec: '1L/瓶' })
  expect(await find(officer, '自配')).toMatchObject([{ name: '自配药', spec: '1L/瓶', batch: '' }])
  expect(await find(outsider, '自配')).toEqual([])

  const [registered] = await find(officer, '吡虫啉')
  await officer(productApi.productSave, { ...registered, spec: '偷改' })
  expect((await outsider(productApi.productDetail, registered)).data).toEqual(registered)
})

it('the code on a package leads to its registered product, if it is of the right law type', async () => {
  const officer = await signIn(1)
  const [registered] = await find(officer, '吡虫啉')
  const scan = (lawTypeCode: string, code: string) =>
    officer(productApi.proByscan, { lawTypeCode, qrLink: `https://codes.example/${code}` })
  expect((await scan('2', `pesticide?c=${registered.productCode}`)).data).toEqual(registered)
  expect((await scan('2', 'pesticide?c=0')).data).toBeNull()
  expect((await scan('4', 'veterinary?code=8169034001')).data).toMatchObject({ lawTypeCode: '4' })
  expect(await scan('4', `pesticide?c=${registered.productCode}`)).toMatchObject({ msg: '请扫描兽药二维码' })
})

it('no case has a product twice, and only its own officers change its products', async () => {
  // The colleague is of the same unit, but not an officer of these cases.
  const [officer, colleague, outsider] = await Promise.all([1, 4, 12].map(signIn))
  const product = { name: '自配药', productCode: '无', company: '罗满仓', spec: '1L/瓶' }
  // An investigation, and a fine on the spot.
  for (const [reference, save, change] of [
    [{ gpId: '1' }, gpBasicApi.gpProofProductSave, gpBasicApi.gpProofProductSave],
    [
      { simpleProcedureId: '1' },
      summaryProcedureApi.saveSimpleProduct,
      summaryProcedureApi.modifySimpleProduct,
    ],
  ] as const) {
    const storedProducts = async () =>
      (await officer(gpBasicApi.gpProofProduct, reference)).data.filter(
        (one: { name: string }) => one.name === product.name,
      )
    await officer(save, { ...reference, ...product })
    const [{ id }] = await storedProducts()
    // The code says that the case has the product already.
    expect(await officer(save, { ...reference, ...product })).toMatchObject({ code: 'A0507' })
    const changed = { ...reference, ...noProduct, ...product, id }
    await officer(change, { ...changed, batch: '7' })
    expect(await colleague(change, { ...changed, batch: '8' })).toEqual({ status: 403 })
    expect(await outsider(change, { ...changed, batch: '8' })).toEqual({ status: 403 })
    expect(await storedProducts()).toMatchObject([{ id, batch: '7' }])
  }

  // The product that the case has by now is of batch 7. The same one without a batch counts as another.
  const otherProducts = [
    { ...product, gpId: '1' },
    { ...product, gpId: '1', name: '别的' },
  ]
  const countOfCase = async () => (await officer(gpBasicApi.gpProofProduct, { gpId: '1' })).data.length
  const before = await countOfCase()
  await officer(productApi.productListSave, otherProducts)
  await officer(productApi.productListSave, otherProducts)
  expect(await countOfCase()).toBe(before + 2)

  // A new case takes its products along, with its own law type.
  const newCase = { lawTypeCode: '4', productVOList: [product, product] }
  const { gpId } = (await officer(gpBasicApi.gpProofSave, newCase)).data
  const { productList } = (await officer(gpBasicApi.gpProofDetail, { gpId })).data
  expect(productList).toMatchObject([{ ...product, lawTypeCode: '4' }])
})
