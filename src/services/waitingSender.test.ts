// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { siteCheckApi } from '@/api/inspection/siteCheck'
import { setOperationSender, SIGNED_SINCE, SUCCESS, type Batch } from '@/api/operation'
import { queueAnswer, sendAnswers } from './itemAnswers'
import { recordKeyOf, sendItemPhotos } from './itemPhotos'
import { addWaitingPhoto } from './waitingPhotos'
import { createWaitingSender } from './waitingSender'

vi.mock('@/utils/tipTool', () => ({ tipLong() {} }))
vi.mock('./openCheck', () => ({
  currentCheck: () => ({ checklistId: 'signed' }),
  askOnlyForCurrentCheck: (_: string, batch: Batch) => batch,
}))

async function keepAnswer(checklistId: string) {
  const answer = { isChecked: '1', isIllegal: '1', seen: '0', ofProduct: false, finished: false } as const
  queueAnswer({ ...answer, id: checklistId, name: '许可资质', checklistId, of: checklistId })
  await sendAnswers()
}

async function keepPhoto(itemId: string) {
  const facts = { time: '', longitude: '', latitude: '', address: '' } as const
  const record = recordKeyOf('subject', { id: itemId, name: '许可资质' })
  await addWaitingPhoto({ record, picture: new Blob(['photo']), uploadPath: '', facts })
}

it.each([
  { what: 'answers', keep: keepAnswer, send: sendAnswers },
  { what: 'photos', keep: keepPhoto, send: sendItemPhotos },
])(
  'an officer who sends his $what while the phone sends them by itself is asked about a signature',
  async ({ keep, send }) => {
    // Without a network, an answer and a photo stay on the phone.
    setOperationSender(async () => ({ failed: true }))
    await keep('signed')
    await keep('unsigned')

    /** For each request about the signed inspection, whether the officer could be asked. */
    const couldBeAsked: (boolean | undefined)[] = []
    let finishSlowRequest: (() => void) | undefined
    setOperationSender(async ({ path }, params, batch) => {
      if (path === siteCheckApi.getMainItemPicList.path) return { code: SUCCESS, data: [] }
      const { recordId } = params as { recordId?: string }
      if (recordId === 'unsigned') await new Promise<void>((done) => (finishSlowRequest = done))
      if (recordId === 'signed') couldBeAsked.push(batch?.mayAsk)
      const isRefused = recordId === 'signed' && !batch?.mayAsk
      return isRefused ? { code: SIGNED_SINCE } : { code: SUCCESS, data: '1' }
    })
    const runOfPhone = send()
    const finish = await vi.waitUntil(() => finishSlowRequest)
    const byHand = true
    const runOfOfficer = send(byHand)
    finish()
    // A run resolves to whether the officer may still be asked when it ends.
    expect(await runOfOfficer).toBe(true)
    // After the run that the phone began, the app tells the officer which signed inspections still lack something. So
    // that run, too, must last until he has answered the question about the signature.
    expect(await runOfPhone).toBe(true)
    expect(couldBeAsked).toEqual([false, true])
  },
)

it('a run that began without a network sends once more if the network is back at its end', async () => {
  const phone = { onLine: false }
  vi.stubGlobal('navigator', phone)
  const sendAll = vi.fn(async () => void (phone.onLine = true))
  await createWaitingSender({ mayAsk: false }, sendAll)()
  expect(sendAll).toHaveBeenCalledTimes(2)
  vi.unstubAllGlobals()
})
