import { computed, ref, shallowRef, type Ref } from 'vue'
import { ok, type Envelope } from '@/api/operation'
import { processApi, type FlowButton } from '@/api/workflow'
import { ask, pick } from '@/components/dialog/prompts'
import { removed } from '@/services/changes'
import { tipFailure } from '@/services/operations'
import type { TaskArgs } from '@/services/tasks'
import { choose, usePage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { SEAL_PROCESS, type TaskForm } from './taskForm'

interface About {
  message: Ref<string>
  /** The day of the approval, as "2025年05月03日". */
  day: Ref<string>
  form: Readonly<Ref<TaskForm | null>>
  /** What was typed has been dealt with. */
  sent(): unknown
}

const NO_OPINION = '请填写意见'

/** What can be done with a task that waits for the officer. */
export function useTaskButtons(task: TaskArgs, { message, day, form, sent }: About) {
  const { leave } = usePage()
  const { taskId, procInsId, procDefId } = task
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
    if (ok(reply)) buttons.value = reply.data.flowButtonList ?? []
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

  /** The task is in other hands now. */
  function done(text: string) {
    sent()
    removed('task', taskId)
    leave()
    tip(text)
  }

  async function send(request: () => Promise<Envelope>, success: string) {
    const reply = await withLoading(request)
    unanswered = reply.lost && (() => send(request, success))
    if (ok(reply)) done(success)
    else tipFailure(reply, '提交失败')
  }

  /** What gateways of the process branch on: which of its own buttons was pressed. */
  const variables = (pressed: FlowButton) => ({
    ...Object.fromEntries(
      buttons.value
        .filter(({ code }) => !code.startsWith('_flow_'))
        .map(({ code }) => [code, code === pressed.code]),
    ),
    title: task.title,
    assignee: '',
  })

  const said = ({ code, name }: FlowButton, otherwise: string) => ({
    message: message.value.trim() || otherwise,
    type: code,
    status: name,
  })

  const save = (decision: Parameters<TaskForm['save']>[0]) =>
    withLoading(async () => form.value?.save(decision))

  async function audit(
    button: FlowButton,
    vars: Record<string, unknown> | undefined,
    next: { step?: string; userId?: string; nextTaskDefKey?: string } = {},
  ) {
    const { step = '', userId = '', nextTaskDefKey = '' } = next
    const comment = { ...said(button, '同意'), userIds: '', assignee: '', auditTime: day.value }
    await send(
      () =>
        processApi.audit({
          taskId,
          procInsId,
          procDefId,
          taskDefKey: step,
          userId,
          nextTaskDefKey,
          vars,
          comment,
          assignee: '',
        }),
      '提交成功',
    )
  }

  async function complete(button: FlowButton) {
    const { taskDefKey } = task
    const comment = { ...said(button, '办理完成'), auditTime: day.value }
    await send(
      () => processApi.workPlanAudit({ taskId, taskDefKey, procInsId, procDefId, comment, assignee: '' }),
      '提交成功',
    )
  }

  /** Who goes on: settled beforehand, chosen now, or nobody after the last step. */
  async function next() {
    const { userId, nextTaskDefKey } = task
    if (userId && !userId.includes(',') && nextTaskDefKey) return { userId, nextTaskDefKey }
    const steps = await withLoading(processApi.nextNodes({ taskId }))
    if (!ok(steps)) return tipFailure(steps, '查询失败')
    if (!steps.data.length) return {}
    const chosen = await choose('pages/process/approvePeople', { taskId })
    return chosen && { step: chosen.step, userId: chosen.userIds.join(',') }
  }

  async function agree(button: FlowButton) {
    const following = await next()
    if (!following) return
    const vars = await save({ action: 'agree', message: said(button, '同意').message, day: day.value })
    if (vars) await audit(button, vars, following)
  }

  async function agreeBy(button: FlowButton) {
    const decision = { action: 'agree', message: message.value.trim(), day: day.value } as const
    const vars = await save({ ...decision, variables: variables(button) })
    if (vars) await audit(button, vars)
  }

  async function refuse(button: FlowButton) {
    if (!(await ask({ title: '拒绝', message: '确定拒绝审批吗？' }))) return
    const reason = said(button, '拒绝').message
    if (!(await save({ action: 'refuse', message: reason, day: day.value }))) return
    await send(() => processApi.processStop({ id: procInsId, message: reason, status: 7 }), '已拒绝')
  }

  async function giveBack(button: FlowButton) {
    if (!message.value.trim()) return tip(NO_OPINION)
    const steps = await withLoading(processApi.backNodes({ taskId }))
    if (!ok(steps)) return tipFailure(steps, '查询失败')
    const to = await pick({
      title: '请选择回退节点',
      options: steps.data.map((step) => ({ text: step.taskName, value: step })),
    })
    if (!to) return
    const comment = said(button, '')
    const kept = await save({ action: 'giveBack', ...comment, day: day.value, backTaskId: to.taskId })
    if (kept)
      await send(() => processApi.back({ taskId, backTaskDefKey: to.taskDefKey, ...comment }), '回退成功')
  }

  async function addSigners() {
    const userIds = await choose('pages/process/countersignPeople', { taskId })
    if (!userIds) return
    const comment = message.value.trim()
    const reply = await withLoading(processApi.addSignTask({ taskId, userIds: userIds.join(','), comment }))
    if (!ok(reply)) return tipFailure(reply, '提交失败')
    tip('提交成功')
    leave()
  }

  async function keepOpinion() {
    const content = message.value.trim()
    if (!content) return tip(NO_OPINION)
    const reply = await withLoading(processApi.tempSave({ content }))
    if (ok(reply)) tip('保存成功')
    else tipFailure(reply, '保存失败')
  }

  async function takeOpinion() {
    const reply = await withLoading(processApi.tempList({ current: 1, size: 10 }))
    if (!ok(reply)) return tipFailure(reply, '获取模板失败')
    const { total, records } = reply.data
    const content = total === 1 ? records[0].content : await choose('pages/process/tempList')
    if (content !== undefined) message.value = content
  }

  const stamp = (request: typeof processApi.sealStamp, words: string) => async () => {
    const reply = await withLoading(request({ id: task.businessId }))
    if (!ok(reply)) return tipFailure(reply, `${words}失败`)
    await form.value?.load?.()
    tip(`${words}成功`)
  }

  const taps: Record<string, ((button: FlowButton) => unknown) | undefined> = {
    _flow_agree: agree,
    custom_agree: agreeBy,
    complete,
    close: (button) => audit(button, variables(button)),
    custom_reject: refuse,
    _flow_back: giveBack,
    _flow_add_multi_instance: addSigners,
    add_template: keepOpinion,
    import_template: takeOpinion,
    use_signature_enable: stamp(processApi.sealStamp, '盖章'),
    use_signature_disable: stamp(processApi.revokeSeal, '撤销盖章'),
  }

  async function press(button: FlowButton) {
    if (busy.value) return
    busy.value = true
    try {
      const waits = await withLoading(processApi.getTaskNodeStatus({ taskId }))
      if (!ok(waits)) return tipFailure(waits)
      if (waits.data) await taps[button.code]?.(button)
      else if (unanswered) await unanswered()
      else done('当前待办工作已撤回')
    } finally {
      busy.value = false
    }
  }

  return { load, shown, busy, press }
}
