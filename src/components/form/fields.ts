import { validate } from '@/utils/validate'

interface Rule<R, V = string> {
  test(value: V, record: R): boolean
  message: string
}

type Key<R> = keyof R & string
type ValueOf<R, K extends Key<R>> = NonNullable<R[K]>

interface Line<R, K extends Key<R>, V> {
  key: K
  label: string
  /** The heading of the fields that begin here. */
  section?: string
  /** The message for an empty field. A function answers one only while the field must be filled in. */
  required?: string | ((record: R) => string | false | undefined)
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
/** A `wrapped` text is one line, which wraps on the screen because it must be readable to its end. */
export type TypedKind = 'text' | 'wrapped' | 'digits' | 'decimal' | 'password' | 'multiline'

/**
 * The kinds of dates and times. Records write them, in this order, as 2026-03-01, 2026-03, 09:30, 2026-03-01 09:30 and
 * 2026-03-01 09:30:15.
 */
export type DatedKind = 'date' | 'month' | 'time' | 'datetime' | 'moment'
interface Dated<R, K extends Key<R>> extends Line<R, K, string> {
  kind: DatedKind
  clearable?: boolean
}

type Chosen<R, K extends Key<R>> = Line<R, K, ValueOf<R, K>> & {
  kind: 'chosen'
  shown?(value: ValueOf<R, K>, record: R): string
} & (
    | {
        /** Lets the officer choose, and answers the new value. Without an answer nothing changes. */
        choose(record: R): Promise<R[K] | void>
      }
    | {
        /** The same for a choice that changes several fields. */
        fill(record: R): Promise<Partial<R> | void>
      }
  )

interface OneOfFew<R, K extends Key<R>> extends Line<R, K, ValueOf<R, K>> {
  kind: 'few'
  options: { text: string; value: ValueOf<R, K> }[]
  /** The value after a second tap on the chosen option. Without it, the option stays chosen. */
  none?: ValueOf<R, K>
}

interface SomeOfFew<R, K extends Key<R>> extends Line<R, K, ValueOf<R, K>> {
  kind: 'several'
  /** The field holds a list of the chosen values, in this order. */
  options: { text: string; value: unknown }[]
}

interface Switched<R, K extends Key<R>> extends Line<R, K, ValueOf<R, K>> {
  kind: 'switch'
  /** What the record holds for off and on, when not false and true. */
  values?: [off: ValueOf<R, K>, on: ValueOf<R, K>]
}

/** What a page needs to draw a line by itself. The label belongs to the element with this `id`. */
export interface SlotLine {
  id: string
  readonly: boolean
}

/** Drawn by the page, in the slot that is named like the field. */
interface Drawn<R, K extends Key<R>> extends Line<R, K, ValueOf<R, K>> {
  kind: 'slot'
  /** How an officer reads the value, if not as it is. */
  shown?(value: ValueOf<R, K>, record: R): string
  /** The field is a text that lists files, to which each officer adds his own. */
  listsFiles?: boolean
  /**
   * How an officer reads a row of the list. If two officers change the list, its rows are then compared one by one, for
   * which they need a `name`.
   */
  rowText?(row: ValueOf<R, K> extends (infer One)[] ? One : never): string
}

type FieldOfAnyValue<R, K extends Key<R>> =
  Chosen<R, K> | OneOfFew<R, K> | SomeOfFew<R, K> | Switched<R, K> | Drawn<R, K>
type FieldOfText<R, K extends Key<R>> = Typed<R, K> | Dated<R, K>

/** Any line, for the code that draws and checks them. */
export type AnyField<R> = FieldOfText<R, Key<R>> | FieldOfAnyValue<R, Key<R>>

/**
 * One line of a form. Its key decides what it may be: only a field that takes any text can be typed. A number, a list
 * or one of a few fixed words is chosen.
 */
export type FormField<R> = {
  [K in Key<R>]-?: FieldOfAnyValue<R, K> | (string extends ValueOf<R, K> ? FieldOfText<R, K> : never)
}[Key<R>]

const typedKinds: string[] = [
  'text',
  'wrapped',
  'digits',
  'decimal',
  'password',
  'multiline',
] satisfies TypedKind[]

export function isTyped<R>(field: AnyField<R>): field is Typed<R, Key<R>> {
  return !field.kind || typedKinds.includes(field.kind)
}

/**
 * What the officer reads in the field; empty if nothing is filled in. The controls for `several`, `switch` and lists of
 * rows don't show this text, so for them it only matters whether it is empty.
 */
export function shownText<R>(field: AnyField<R>, record: R): string {
  const value = record[field.key]
  if (value === null || value === undefined) return ''
  if ('shown' in field && field.shown) return field.shown(value, record)
  if (field.kind === 'few') return field.options.find((option) => option.value === value)?.text ?? ''
  return String(value)
}

/** The chosen values after a tap on one option, in the order of the options. */
export function toggleOption(options: { value: unknown }[], chosen: unknown, tapped: unknown) {
  const before = Array.isArray(chosen) ? (chosen as unknown[]) : []
  return options
    .map((option) => option.value)
    .filter((value) => (value === tapped ? !before.includes(value) : before.includes(value)))
}

/** The message for an empty field; undefined or false if it may stay empty. */
function messageIfEmpty<R>({ required }: AnyField<R>, record: R) {
  return typeof required === 'function' ? required(record) : required
}

export const isRequired = <R>(field: AnyField<R>, record: R) => !!messageIfEmpty(field, record)

/** The first error among the fields that the officer can change, in the order in which they are shown. */
export function firstError<R>(fields: FormField<R>[], record: R) {
  for (const field of fields as AnyField<R>[]) {
    if (field.readonly || field.hidden?.(record)) continue
    const text = shownText(field, record).trim()
    const message = messageIfEmpty(field, record)
    if (!text && message) return { field, message }
    const value = isTyped(field) ? text : record[field.key]
    const rules = field.rules as Rule<R, unknown>[] | undefined
    const brokenRule = text ? rules?.find((rule) => !rule.test(value, record)) : undefined
    if (brokenRule) return { field, message: brokenRule.message }
  }
  return undefined
}

/** Mobile numbers from address books may begin with the country's code, which is left out. */
const digitsIn = (text: string) => text.replace(/\D/g, '').replace(/^86(?=1\d{10})/, '')

/** Groups of three, four and the other digits, as a number is read aloud. */
function groupMobile(digits: string) {
  return [digits.slice(0, 3), digits.slice(3, 7), digits.slice(7)].filter(Boolean).join(' ')
}

/**
 * Turns what an officer typed into a number: only its digits, for `decimal` with one point, for `mobile` (the number on
 * the login pages) in groups. A Chinese keyboard writes "。" for the point, and wide digits.
 */
export function numberText(text: string, kind: TypedKind | 'mobile') {
  const withNarrowDigits = text.normalize('NFKC')
  if (kind === 'mobile') return groupMobile(digitsIn(withNarrowDigits))
  if (kind === 'digits') return digitsIn(withNarrowDigits)
  const [whole, ...rest] = withNarrowDigits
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

export function passwordFields(
  label: string,
  { first, again }: { first: PasswordWords & { required: string }; again?: PasswordWords },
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
