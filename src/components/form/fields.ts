import { validate } from '@/utils/validate'

export interface Rule<R> {
  test(value: string, record: R): boolean
  message: string
}

/** One line of a form. Its text is the record's value, unless `shown` says otherwise. */
export interface FormField<R> {
  key: keyof R & string
  label: string
  /** "pick" is not typed: a tap runs `tap`, which changes the record. */
  kind?: 'text' | 'digits' | 'password' | 'multiline' | 'pick'
  /** What is said when nothing was entered. */
  required?: string
  /** Shown, not changed. */
  readonly?: boolean
  placeholder?: string
  maxlength?: number
  /** A line of advice below. */
  hint?: string
  rules?: Rule<R>[]
  shown?(record: R): string
  tap?(): void
  hidden?(record: R): boolean
}

const text = (value: unknown) => String(value ?? '').trim()

export function shownText<R>(field: FormField<R>, record: R) {
  return field.shown ? field.shown(record) : String(record[field.key] ?? '')
}

/** What is wrong first, in the order in which the fields are shown. */
export function firstError<R>(fields: FormField<R>[], record: R) {
  for (const field of fields) {
    if (field.hidden?.(record)) continue
    const value = text(field.kind === 'pick' ? shownText(field, record) : record[field.key])
    if (field.required && !value) return { field, message: field.required }
    const broken = value ? field.rules?.find((rule) => !rule.test(value, record)) : undefined
    if (broken) return { field, message: broken.message }
  }
  return undefined
}

export const mobileRules = [{ test: validate.isMobile, message: '请输入正确的手机号' }]

export const passwordRules = [
  { test: (value: string) => value.length >= 8 && value.length <= 16, message: '密码长度 8-16 位' },
  { test: validate.pwdType, message: '至少包含数字、字母、特殊字符中的两类' },
  { test: (value: string) => !validate.pwdContinuous(value), message: '不能出现 3 位及以上连续的数字、字母' },
]

export const repeatRules = [
  {
    test: (value: string, record: { password: string }) => value === record.password,
    message: '两次密码不一致',
  },
]
