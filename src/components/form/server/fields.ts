import { pick } from '@/components/dialog/prompts'
import type { FormField } from '../fields'

/**
 * One question of a form that the back end defines. Its forms come in three formats, which `factsForm.ts`, `rowForm.ts`
 * and `assistantForm.ts` turn into such questions.
 */
export interface ServerField {
  /** Tells the question from the others of its form. */
  key: string
  label: string
  control: Control
  /** As the control holds it: a text, the value of an option, the position of a picked option, a list, or a record. */
  value: unknown
  placeholder?: string
  required?: boolean
  options?: ServerOption[]
  /** The heading of the questions that begin here. */
  section?: string
  /** Asked only while another question has this answer. */
  when?: { key: string; is: unknown }
  /**
   * The tick that some forms show beside a question; only the back end knows what it means. 1 ticked, 0 not ticked. If
   * it is missing, the question shows as ticked.
   */
  tick?: number
}

export interface ServerOption {
  label: string
  value: unknown
}

export type Control =
  | 'text'
  | 'decimal'
  | 'multiline'
  | 'date'
  | 'datetime'
  | 'month'
  /** Two days, and all days between them. */
  | 'range'
  /** The number of a batch, which is often a day. */
  | 'batchNumber'
  | 'place'
  /** One of the options, by its value. */
  | 'one'
  /** Any of the options, by their values. */
  | 'several'
  /** One of the options, by its position among them. */
  | 'picked'
  /** Drawn by the page that shows the form. */
  | 'own'

export type Answers = Record<string, unknown>

export function lineOf(field: ServerField): FormField<Answers> {
  const { key, label, control, placeholder, section, when, options = [] } = field
  const line = {
    key,
    label,
    placeholder,
    section,
    required: field.required ? `请填写${label}` : undefined,
    hidden: (answers: Answers) => !!when && answers[when.key] !== when.is,
  } as const
  const choices = options.map((option) => ({
    text: option.label,
    value: option.value as NonNullable<unknown>,
  }))
  switch (control) {
    // `ServerForm` draws these, except 'own', which it leaves to its page.
    case 'range':
    case 'batchNumber':
    case 'place':
    case 'own':
      return { ...line, kind: 'slot' }
    case 'one':
      return { ...line, kind: 'few', options: choices }
    case 'several':
      return { ...line, kind: 'several', options: choices }
    case 'picked':
      return {
        ...line,
        kind: 'chosen',
        shown: (position) => options[position as number]?.label ?? '',
        choose: () =>
          pick({
            title: label,
            options: options.map((one, position) => ({ text: one.label, value: position })),
          }),
      }
    default:
      return { ...line, kind: control }
  }
}
