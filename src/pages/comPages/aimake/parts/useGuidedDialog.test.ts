// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { aiDialogApi, type AiDialogRecord } from '@/api/assistant'
import { setOperationSender, SUCCESS } from '@/api/operation'
import { useGuidedDialog } from './useGuidedDialog'

vi.mock('@/services/operations', () => ({}))
vi.mock('@/utils/tipTool', () => ({}))
const model = vi.hoisted(() => ({ say: (_text: string, _ended: boolean) => {} }))
vi.mock('@/services/modelRequest', () => ({
  askModel(_writer: unknown, _conversation: unknown, listener: { piece: typeof model.say }) {
    model.say = listener.piece
    return { close() {} }
  },
}))

test('a text that is still being written when the officer opens another dialog isn’t stored there', async () => {
  vi.useFakeTimers()
  const turn = (aiGroup: string, questionCode: string, text: string) =>
    ({ aiGroup, questionCode, aiRole: 'sys', contentJSONObject: { text } }) as AiDialogRecord
  const dialogs: Record<string, AiDialogRecord[]> = {
    // The text of this dialog was never written, so the model writes it as soon as the dialog is opened.
    facts: [turn('facts', 'aiOutput', '正在生成，请稍后...')],
    other: [turn('other', 'goods', '涉及什么产品？')],
  }
  const stored: unknown[] = []
  setOperationSender(async ({ path }, params) => {
    if (path === aiDialogApi.open.path)
      return { code: SUCCESS, data: dialogs[(params as { aiGroup: string }).aiGroup] }
    stored.push(params)
    return { code: SUCCESS }
  })

  const dialog = effectScope().run(() => useGuidedDialog({ aiModule: 'gp_onsite', dataId: '1' }))!
  await dialog.open('facts')
  // The model has sent its whole text, which the screen now writes letter by letter, and stores only at the end.
  const isLastPiece = true
  model.say('经查', isLastPiece)
  await dialog.open('other')
  await vi.runAllTimersAsync()
  expect(stored).toEqual([])
  expect(dialog.chat.busy.value).toBe(false)
})
