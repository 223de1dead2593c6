import { validate } from '@/utils/validate'

interface Rule<R, V = string> {
  test(value: V, record: R): boolean
  message: string
}

type Key<R> = keyof R & string
type Given<R, K extends Key<R>> = NonNullable<R[K]>

interface Line<R, K extends Key<R>, V> {
  key: K
  label: string
  /** The heading of the fields that begin here. */
  section?: string
  /** What is said when nothing was entered; a function asks for it only under a condition. */
  required?: string | ((record: R) => string | false | undefined)
  /** Shown, not changed. */
  readonly?: boolean
  hidden?(record: R): boolean
  placeholder?: string
  /** A line of advice below. */
  hint?: string
  rules?: Rule<R, V>[]
}

interface Typed<R, K extends Key<R>> extends Line<R, K, string> {
  kind?: TypedKind
  maxlength?: number
}
/** A name is one line that takes the room it needs: who is meant must be read to the end. */
export type TypedKind = 'text' | 'name' | 'digits' | 'decimal' | 'password' | 'multiline'

/** Written as "2026-03-01", "2026-03", "09:30", "2026-03-01 09:30" and the same with seconds. */
export type DatedKind = 'date' | 'month' | 'time' | 'datetime' | 'moment'
interface Dated<R, K extends Key<R>> extends Line<R, K, string> {
  kind: DatedKind
  /** Can be emptied again by itself. */
  clearable?: boolean
}

type Chosen<R, K extends Key<R>> = Line<R, K, Given<R, K>> & {
  kind: 'chosen'
  shown?(value: Given<R, K>, record: R): string
} & (
    | {
        /** Lets the officer choose and gives the new value; without one nothing changes. */
        choose(record: R): Promise<R[K] | void>
      }
    | {
        /** The same for a choice that changes several fields. */
        fill(record: R): Promise<Partial<R> | void>
      }
  )

interface OneOfFew<R, K extends Key<R>> extends Line<R, K, Given<R, K>> {
  kind: 'few'
  options: { text: string; value: Given<R, K> }[]
  /** What a second tap on the chosen one leaves; without it that one stays. */
  none?: Given<R, K>
}

interface SomeOfFew<R, K extends Key<R>> extends Line<R, K, Given<R, K>> {
  kind: 'several'
  /** The field holds a list of their values, in this order. */
  options: { text: string; value: unknown }[]
}

interface Switched<R, K extends Key<R>> extends Line<R, K, Given<R, K>> {
  kind: 'switch'
  /** What the record holds for off and on, when not false and true. */
  values?: [off: Given<R, K>, on: Given<R, K>]
}

/** What the page gets to draw a line itself; its label names the element with that id. */
export interface SlotLine {
  id: string
  readonly: boolean
}

/** Drawn by the page, in the slot that is named like the field. */
interface Drawn<R, K extends Key<R>> extends Line<R, K, Given<R, K>> {
  kind: 'slot'
  /** What it says, where its value doesn't. */
  shown?(value: Given<R, K>, record: R): string
  /** Its text lists files, to which each officer adds his own. */
  listsFiles?: boolean
  /** Of a list whose rows are changed each by itself: how an officer reads one. */
  rowText?(row: Given<R, K> extends (infer One)[] ? One : never): string
}

type Untyped<R, K extends Key<R>> =
  Chosen<R, K> | OneOfFew<R, K> | SomeOfFew<R, K> | Switched<R, K> | Drawn<R, K>
type TextOnly<R, K extends Key<R>> = Typed<R, K> | Dated<R, K>

/** Any line, for the code that draws and checks them. */
export type AnyField<R> = TextOnly<R, Key<R>> | Untyped<R, Key<R>>

/** One line of a form. Its key decides what it may be: a list is chosen, not typed. */
export type FormField<R> = {
  [K in Key<R>]-?: Untyped<R, K> | (string extends Given<R, K> ? TextOnly<R, K> : never)
}[Key<R>]

const typedKinds: string[] = [
  'text',
  'name',
  'digits',
  'decimal',
  'password',
  'multiline',
] satisfies TypedKind[]

export function isTyped<R>(field: AnyField<R>): field is Typed<R, Key<R>> {
  return !field.kind || typedKinds.includes(field.kind)
}

/** What the officer reads in the field; nothing when it is missing. */
export function shownText<R>(field: AnyField<R>, record: R): string {
  const value = record[field.key]
  if (value === null || value === undefined) return ''
  if ('shown' in field && field.shown) return field.shown(value, record)
  if (field.kind === 'few') return field.options.find((option) => option.value === value)?.text ?? ''
  return String(value)
}

/** What a tap on one of several makes of them. */
export function tapped(options: { value: unknown }[], chosen: unknown, value: unknown) {
  const before = Array.isArray(chosen) ? (chosen as unknown[]) : []
  return options
    .map((option) => option.value)
    .filter((one) => (one === value ? !before.includes(one) : before.includes(one)))
}

export function requirement<R>({ required }: AnyField<R>, record: R) {
  return typeof required === 'function' ? required(record) : required
}

/** What is wrong first, in the order in which the fields are shown. */
export function firstError<R>(fields: FormField<R>[], record: R) {
  for (const field of fields as AnyField<R>[]) {
    if (field.hidden?.(record)) continue
    const text = shownText(field, record).trim()
    const missing = !text && requirement(field, record)
    if (missing) return { field, message: missing }
    const value = isTyped(field) ? text : record[field.key]
    const rules = field.rules as Rule<R, unknown>[] | undefined
    const broken = text ? rules?.find((rule) => !rule.test(value, record)) : undefined
    if (broken) return { field, message: broken.message }
  }
  return undefined
}

/** Groups of three, four and the other digits, as a number is read aloud. Address books add the country's code. */
function groupMobile(text: string) {
  const digits = text.replace(/\D/g, '').replace(/^86(?=1\d{10})/, '')
  return [digits.slice(0, 3), digits.slice(3, 7), digits.slice(7)].filter(Boolean).join(' ')
}

/** Digits, or digits with one point. A Chinese keyboard writes "。" for it, and wide digits. */
export function numberText(text: string, kind: TypedKind | 'mobile') {
  const narrow = text.normalize('NFKC')
  if (kind === 'mobile') return groupMobile(narrow)
  if (kind === 'digits') return narrow.replace(/\D/g, '')
  const [whole, ...rest] = narrow
    .replace(/。/g, '.')
    .replace(/[^\d.]/g, '')
    .split('.')
  return rest.length ? `${whole}.${rest.join('')}` : whole
}

export const mobileRules = [{ test: validate.isMobile, message: '请输入正确的手机号' }]

export const passwordRules = [
  { test: (value: string) => value.length >= 8 && value.length <= 16, message: '密码长度 8-16 位' },
  { test: validate.pwdType, message: '至少包含数字、字母、特殊字符中的两类' },
  { test: (value: string) => !validate.pwdContinuous(value), message: '不能出现 3 位及以上连续的数字、字母' },
]

const repeatRules = [
  {
    test: (value: string, record: { password: string }) => value === record.password,
    message: '两次密码不一致',
  },
]

interface Passwords {
  password: string
  rpassword: string
}
type PasswordWords = Pick<FormField<Passwords>, 'placeholder' | 'hint'>

/** A new password, typed twice. */
export function passwordFields(
  label: string,
  first: PasswordWords & { required: string },
  again: PasswordWords = {},
): FormField<Passwords>[] {
  return [
    { key: 'password', label, kind: 'password', rules: passwordRules, ...first },
    {
      key: 'rpassword',
      label: '确认密码',
      kind: 'password',
      required: '请输入确认密码',
      rules: repeatRules,
      ...again,
    },
  ]
}
