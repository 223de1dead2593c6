import type { FormField } from '@/components/form/fields'

type Texts = Record<string, string>
const kinds = ['text', 'chosen', 'multiline', 'digits'] as const

/** The fields of a form as long as the app's longest ones. */
export const fields = Array.from({ length: 35 }, (_, i): FormField<Texts> => {
  const line = { key: `field${i}`, label: `项目${i + 1}`, required: i % 2 ? '请填写' : undefined }
  const kind = kinds[i % kinds.length]
  return kind === 'chosen' ? { ...line, kind, choose: async () => '已选择' } : { ...line, kind }
})
