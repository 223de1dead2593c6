import { computed, ref, shallowRef, type Ref } from 'vue'
import { ok, type Envelope } from '@/api/operation'
import { processApi, type FlowButton } from '@/api/workflow'
import { SEAL_PROCESS } from '@/rules/sealProcess'
import { changed, removed } from '@/services/changes'
import { tipFailure } from '@/services/operations'
import type { TaskArgs } from '@/services/tasks'
import { usePage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { agree, agreeAsDefined, complete, passOnUnsaved, refuse } from './decisions'
import { addSigners, giveBack } from './giveBackAndAddSigners'
import { importOpinionTemplate, saveOpinionTemplate } from './opinions'
import type { ButtonAction, TaskForm, TaskPage } from './taskForm'

interface FormState {
  /** The opinion that the officer has typed. */
  message: Ref<string>
  /** The day of the approval, as "2025年05月03日". */
  day: Ref<string>
  form: Readonly<Ref<TaskForm | null>>
  /** Deletes the draft of the opinion. */
  dropDraft(): unknown
}

/** A request that ends the officer's task. */
interface SentDecision {
  /** The button with which he decided. */
  button: FlowButton
  request: () => Promise<Envelope>
  /** What he reads after a success. */
  success: string
}

/** Makes the action of a button that puts the seal on the paper, or takes it off. `name` is the button's name. */
function sealAction(request: typeof processApi.sealStamp, name: string): ButtonAction {
  return async ({ task, form }) => {
    const reply = await withLoading(request({ id: task.businessId }))
    if (!ok(reply)) return tipFailure(reply, `${name}失败`)
    await form.value?.load?.()
    tip(`${name}成功`)
  }
}

/** What each button does, by the code that the back end gives it. */
const actions: Record<string, ButtonAction | undefined> = {
  _flow_agree: agree,
  custom_agree: agreeAsDefined,
  complete,
  close: passOnUnsaved,
  custom_reject: refuse,
  _flow_back: giveBack,
  _flow_add_multi_instance: addSigners,
  add_template: saveOpinionTemplate,
  import_template: importOpinionTemplate,
  use_signature_enable: sealAction(processApi.sealStamp, '盖章'),
  use_signature_disable: sealAction(processApi.revokeSeal, '撤销盖章'),
}

/** The buttons of a task that waits for the officer. */
export function useTaskButtons(task: TaskArgs, { message, day, form, dropDraft }: FormState) {
  const { leave } = usePage()
  const { taskId } = task
  const buttons = shallowRef<FlowButton[]>([])
  const isSealRequest = task.procDefKey === SEAL_PROCESS
  /** True from the tap on a button until its action has ended, so that a second tap does nothing. */
  const busy = ref(false)
  let lastPressed: FlowButton | undefined
  /**
   * The last decision, if its answer was lost. The back end may have carried it out already. If it is sent again, the
   * back end recognises the repeated request and does it only once.
   */
  let unanswered: SentDecision | undefined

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
      if (code === 'use_signature_enable') return isSealRequest && !sealed
      if (code === 'use_signature_disable') return isSealRequest && sealed
      // The office agrees to a sealed paper only.
      const needsSeal = code === '_flow_agree' && isSealRequest && task.taskDefKey.includes('office')
      return sealed || !needsSeal
    }),
  )

  function finish(text: string) {
    removed('task', taskId)
    // The next step may wait for the same officer, so the lists look for new tasks.
    changed('task')
    page.leave()
    tip(text)
  }

  async function sendDecision(decision: SentDecision, success = decision.success) {
    const reply = await withLoading(decision.request)
    unanswered = reply.lost ? decision : undefined
    if (ok(reply)) finish(success)
    else tipFailure(reply, '提交失败')
  }

  /** Sends the unanswered decision again, after the officer has tapped a button of the task that it ended. */
  function sendAgain(earlier: SentDecision, tapped: FlowButton) {
    if (earlier.button.code === tapped.code) return sendDecision(earlier)
    // The earlier decision holds. He must not take its success for that of the button that he has tapped now.
    return sendDecision(earlier, `此前的“${earlier.button.name}”已提交，未执行“${tapped.name}”`)
  }

  const page: TaskPage = {
    task,
    message,
    form,
    leave() {
      dropDraft()
      leave()
    },
    send: (request, success) => sendDecision({ button: lastPressed!, request, success }),
    opinionFor: ({ code, name }) => ({
      message: message.value.trim(),
      type: code,
      status: name,
      userIds: '',
      assignee: '',
      auditTime: day.value,
    }),
    save(decision) {
      const typed = message.value.trim()
      // `decision.message` is what the officer typed or, if he typed nothing, a usual text such as "同意". A card shows
      // only what he typed.
      const opinion = form.value?.kind === 'card' ? typed : (decision.message ?? typed)
      return withLoading(async () => form.value?.save({ ...decision, message: opinion, day: day.value }))
    },
    variablesFor(pressed) {
      // The process chooses its way by these variables. Buttons with `_flow_` aren't its own.
      const variables: Record<string, unknown> = {}
      for (const { code } of buttons.value) {
        if (!code.startsWith('_flow_')) variables[code] = code === pressed.code
      }
      return { ...variables, title: task.title, assignee: '' }
    },
  }

  async function press(button: FlowButton) {
    if (busy.value) return
    busy.value = true
    try {
      const status = await withLoading(processApi.getTaskNodeStatus({ taskId }))
      if (!ok(status)) return tipFailure(status)
      // False may come as a text.
      const isWaiting = status.data && status.data !== 'false'
      if (isWaiting) {
        lastPressed = button
        await actions[button.code]?.(page, button)
      } else if (unanswered) await sendAgain(unanswered, button)
      else finish('当前待办工作已撤回')
    } finally {
      busy.value = false
    }
  }

  return { load, shown, busy, press }
}
