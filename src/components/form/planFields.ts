import { urgencies } from '@/rules/urgency'
import type { FormField } from './fields'

interface PlanHead {
  planName: string
  planDesc: string
  urgentDegree: string
  planBeginTime: string
  planEndTime: string
}

/**
 * The first lines of the form for a new plan of inspections, whether officers choose the objects to inspect or the back
 * end draws them at random.
 */
export const planFields: FormField<PlanHead>[] = [
  { key: 'planName', label: '任务名称', required: '请输入任务名称', maxlength: 100 },
  { key: 'planDesc', label: '任务描述', kind: 'multiline' },
  {
    key: 'urgentDegree',
    label: '紧急程度',
    kind: 'few',
    options: Object.entries(urgencies).map(([value, text]) => ({ text, value })),
  },
  { key: 'planBeginTime', label: '开始时间', kind: 'date', required: '请选择任务时间' },
  {
    key: 'planEndTime',
    label: '结束时间',
    kind: 'date',
    required: '请选择任务时间',
    rules: [{ test: (end, { planBeginTime }) => end >= planBeginTime, message: '结束时间不能早于开始时间' }],
  },
]
