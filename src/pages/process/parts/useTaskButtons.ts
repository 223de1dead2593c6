import { computed, ref, shallowRef, type Ref } from 'vue'
import { ok, type Envelope } from '@/api/operation'
import { processApi, type FlowButton } from '@/api/workflow'
import { SEAL_PROCESS } from '@/rules/sealProcess'
import { changed, removed } from '@/services/changes'
import { tipFailure } from '@/services/operations'
import type { TaskArgs } from '@/services/tasks'
import { usePage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { agree, agreeAsDefined, close, complete, refuse } from './decisions'
import { addSigners, giveBack } from './handingOn'
import { keepOpinion, takeOpinion } from './opinions'
import type { Act, Desk, TaskForm } from './taskForm'

interface About {
  message: Ref<string>
  /** The day of the approval, as "2025年05月03日". */
  day: Ref<string>
  form: Readonly<Ref<TaskForm | null>>
  /** What was typed has been dealt with. */
  sent(): unknown
}

const stamp =
  (request: typeof processApi.sealStamp, words: string): Act =>
  async ({ task, form }) => {
    const reply = await withLoading(request({ id: task.businessId }))
    if (!ok(reply)) return tipFailure(reply, `${words}失败`)
    await form.value?.load?.()
    tip(`${words}成功`)
  }

const acts: Record<string, Act | undefined> = {
  _flow_agree: agree,
  custom_agree: agreeAsDefined,
  complete,
  close,
  custom_reject: refuse,
  _flow_back: giveBack,
  _flow_add_multi_instance: addSigners,
  add_template: keepOpinion,
  import_template: takeOpinion,
  use_signature_enable: stamp(processApi.sealStamp, '盖章'),
  use_signature_disable: stamp(processApi.revokeSeal, '撤销盖章'),
}

/** What can be done with a task that waits for the officer. */
export function useTaskButtons(task: TaskArgs, { message, day, form, sent }: About) {
  const { leave } = usePage()
  const { taskId } = task
  const buttons = shallowRef<FlowButton[]>([])
  const sealing = task.procDefKey === SEAL_PROCESS
  /** From the tap until the back end has answered, whatever lies in between. */
  const busy = ref(false)
  /** A decision whose answer was lost. It may have been taken: sent again as it was, it is taken once. */
  let unanswered: (() => Promise<void>) | undefined

  async function load() {
    const reply = await processApi.queryByDefIdAndTaskId({
      processDefId: task.procDefKey,
      taskDefId: task.taskDefKey,
    })
    if (ok(reply)) buttons.value = reply.data.flowButtonList
    return reply
  }

  const shown = computed(() =>
    buttons.value.filter(({ code, isHide }) => {
      if (isHide !== '0') return false
      const sealed = !!form.value?.sealed
      if (code === 'use_signature_enable') return sealing && !sealed
      if (code === 'use_signature_disable') return sealing && sealed
      // The office agrees to a sealed paper only.
      return code !== '_flow_agree' || !sealing || !task.taskDefKey.includes('office') || sealed
    }),
  )

  /** The task is in other hands now. Something new may wait since, often the same record once more. */
  function done(text: string) {
    removed('task', taskId)
    changed('task')
    desk.leave()
    tip(text)
  }

  async function send(request: () => Promise<Envelope>, success: string) {
    const reply = await withLoading(request)
    unanswered = reply.lost && (() => send(request, success))
    if (ok(reply)) done(success)
    else tipFailure(reply, '提交失败')
  }

  const desk: Desk = {
    task,
    message,
    form,
    leave() {
      sent()
      leave()
    },
    send,
    opinion: ({ code, name }) => ({
      message: message.value.trim(),
      type: code,
      status: name,
      userIds: '',
      assignee: '',
      auditTime: day.value,
    }),
    save(decision) {
      const typed = message.value.trim()
      const said = form.value?.kind === 'card' ? typed : (decision.message ?? typed)
      return withLoading(async () => form.value?.save({ ...decision, message: said, day: day.value }))
    },
    variables: (pressed) => ({
      ...Object.fromEntries(
        buttons.value
          .filter(({ code }) => !code.startsWith('_flow_'))
          .map(({ code }) => [code, code === pressed.code]),
      ),
      title: task.title,
      assignee: '',
    }),
  }

  async function press(button: FlowButton) {
    if (busy.value) return
    busy.value = true
    try {
      const waits = await withLoading(processApi.getTaskNodeStatus({ taskId }))
      if (!ok(waits)) return tipFailure(waits)
      if (waits.data && waits.data !== 'false') await acts[button.code]?.(desk, button)
      else if (unanswered) await unanswered()
      else done('当前待办工作已撤回')
    } finally {
      busy.value = false
    }
  }

  return { load, shown, busy, press }
}
