import { expect, it } from 'vitest'
import { collectApi } from '@/api/collect'
import { SIGNED_SINCE, SUCCESS } from '@/api/operation'
import { operationHandlers } from './answer'
import { collections } from './collection'
import { createServer } from './server'
import { signIn } from './testing'

it('an operation without checks of its own removes signatures only if the officer has agreed to lose each of them', async () => {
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
  /** Runs the operation for an officer who has agreed to lose the signatures `givenUp`. */
  const change = (givenUp?: string[]) =>
    ask(collectApi.save, { collectType: 'workDynamic', infoId: '1' }, givenUp)
  const all = signatures()
  for (const [i, signature] of all.entries()) {
    // The officer has agreed to lose only the signatures before this one, so nothing is removed.
    const agreedToLose = all.slice(0, i)
    expect(await change(agreedToLose)).toMatchObject({ code: SIGNED_SINCE, signatures: [signature] })
    expect(signatures()).toEqual(all)
  }
  expect((await change(all)).code).toBe(SUCCESS)
  expect(signatures()).toEqual(['', '', ''])

  // A signature that is replaced by another one isn't lost.
  signed.forEach(({ write }) => write('新'))
  operation.handler = () => signed.forEach(({ write }) => write('更新'))
  expect((await change([])).code).toBe(SUCCESS)

  // An app that never says which signatures may be lost is never refused.
  operation.handler = () => signed.forEach(({ write }) => write(''))
  expect((await change()).code).toBe(SUCCESS)
})
