import type { FormField } from '@/components/form/fields'

/** The form fields for the first and the last day of a filter by time. */
export const dayFields: FormField<{ beginDate: string; endDate: string }>[] = [
  { key: 'beginDate', label: '开始时间', kind: 'date', clearable: true },
  {
    key: 'endDate',
    label: '结束时间',
    kind: 'date',
    clearable: true,
    rules: [{ test: (end, { beginDate }) => !end || end >= beginDate, message: '结束时间不能早于开始时间' }],
  },
]
