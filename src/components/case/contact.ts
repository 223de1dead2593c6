import type { FormField } from '@/components/form/fields'
import { validate } from '@/utils/validate'

export interface Contact {
  linkMan: string
  linkPhone: string
  linkAddress: string
}

/** The lines of a form for the person whom the party can ask. `ContactPerson` draws the first of them. */
export const contactFields = [
  { key: 'linkMan', label: '联系人', kind: 'slot' },
  {
    key: 'linkPhone',
    label: '联系电话',
    rules: [{ test: validate.isOfficePhone, message: '请输入正确格式的联系电话' }],
  },
  { key: 'linkAddress', label: '联系地址', kind: 'wrapped' },
] satisfies FormField<Contact>[]
