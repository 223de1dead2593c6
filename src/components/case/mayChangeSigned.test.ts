import { expect, test, vi } from 'vitest'
import { setOperationSender, SUCCESS } from '@/api/operation'
import { documentApi } from '@/api/case/documentApi'
import { processApi } from '@/api/workflow'
import { sealStates } from '@/rules/sealProcess'
import { changeDocument } from './mayChangeSigned'

const ask = vi.hoisted(() => vi.fn(async () => false))
vi.mock('@/components/dialog/prompts', () => ({ ask }))
vi.mock('@/utils/tipTool', () => ({ tip() {}, withLoading: (work: unknown) => work }))
vi.mock('@/services/operations', () => ({ tipFailure: vi.fn() }))
vi.mock('@/services/givenUp', () => ({ giveUpSignatures() {} }))
vi.mock('@/services/openCase', () => ({
  caseReference: () => ({ gpId: '1' }),
  caseReferenceFor: () => ({ gpId: '1' }),
}))

test.each([
  { name: 'sampling', seal: { code: SUCCESS, data: { examineStatus: sealStates.none } }, isAsked: false },
  { name: 'sampling', seal: { code: SUCCESS, data: { examineStatus: sealStates.sealed } }, isAsked: true },
  { name: 'sampling', seal: { failed: true }, isAsked: true },
  // Nobody seals these records, so nothing is looked up.
  { name: 'siteRecord', seal: { failed: true }, isAsked: false },
] as const)(
  'before a product of a document changes, the officer is asked if it may be sealed: $name, $seal',
  async ({ name, seal, isAsked }) => {
    ask.mockClear()
    setOperationSender(async ({ path }) =>
      path === processApi.isExistHistoric.path ? seal : { code: SUCCESS, data: {} },
    )
    const change = vi.fn(async () => true)
    await changeDocument(name, '1', change)
    expect(ask).toHaveBeenCalledTimes(isAsked ? 1 : 0)
    expect(change).toHaveBeenCalledTimes(isAsked ? 0 : 1)
  },
)

test.each([
  { taken: { code: SUCCESS }, changes: 1 },
  { taken: { lost: true }, changes: 0 },
] as const)(
  'a signature is taken off before the change, which waits if that fails: $taken',
  async ({ taken, changes }) => {
    ask.mockResolvedValueOnce(true)
    const change = vi.fn(async () => true)
    setOperationSender(async ({ path }) => {
      if (path !== documentApi('sampling').save.path) return { code: SUCCESS, data: { objectSign: '1.png' } }
      expect(change).not.toHaveBeenCalled()
      return taken
    })
    await changeDocument('sampling', '1', change)
    expect(change).toHaveBeenCalledTimes(changes)
  },
)

test('nobody is asked to give up the signatures of a document whose seal is in approval', async () => {
  ask.mockClear()
  const change = vi.fn(async () => true)
  setOperationSender(async () => ({
    code: SUCCESS,
    data: { objectSign: '1.png', examineStatus: sealStates.running },
  }))
  await changeDocument('sampling', '1', change)
  expect(ask).not.toHaveBeenCalled()
  expect(change).not.toHaveBeenCalled()
})
