import { expect, it } from 'vitest'
import { collectApi } from '@/api/collect'
import { SIGNED_SINCE, SUCCESS } from '@/api/operation'
import { operationHandlers } from './answer'
import { collections } from './collection'
import { createServer } from './server'
import { signIn } from './testing'

it('an operation that thinks of no signature takes none off before the officer agrees to lose each', async () => {
  const app = await createServer()
  /** A signature on a record of each kind, which can be read and replaced. */
  const signed = [
    ['checklists', 'sign'],
    ['document.siteRecord', 'litigantSign'],
    ['simpleCases', 'litigantSign'],
  ].map(([name, field], i) => {
    const records = collections.get(name)!
    const { [records.idField]: id } = records.save({ [field]: `签名${i}` })
    return {
      read: () => records.get(id)![field as never],
      write: (text: string) => records.save({ [records.idField]: id, [field]: text }),
    }
  })
  const signatures = () => signed.map(({ read }) => read())
  // Any operation will do. It now empties all signatures, without asking whether it may.
  const operation = operationHandlers.find((one) => one.operation === collectApi.save)!
  operation.handler = () => signed.forEach(({ write }) => write(''))

  const ask = await signIn(app, 1)
  const change = (givenUp?: string[]) =>
    ask(collectApi.save, { collectType: 'workDynamic', infoId: '1' }, givenUp)
  const all = signatures()
  for (const [i, signature] of all.entries()) {
    expect(await change(all.slice(0, i))).toMatchObject({ code: SIGNED_SINCE, signatures: [signature] })
    expect(signatures()).toEqual(all)
  }
  expect((await change(all)).code).toBe(SUCCESS)
  expect(signatures()).toEqual(['', '', ''])

  // Another signature in the place of one is no loss. An app that names no given-up signatures is never refused.
  signed.forEach(({ write }) => write('新'))
  operation.handler = () => signed.forEach(({ write }) => write('更新'))
  expect((await change([])).code).toBe(SUCCESS)
  operation.handler = () => signed.forEach(({ write }) => write(''))
  expect((await change()).code).toBe(SUCCESS)
})
