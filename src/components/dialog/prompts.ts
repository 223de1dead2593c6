import { shallowReactive } from 'vue'
import { openLayer } from '@/stack'
import { withoutLoading } from '@/utils/tipTool'

export interface Question {
  title?: string
  message?: string | string[]
  confirm?: string
  /** An empty text leaves only the one button. */
  cancel?: string
  /** What going back answers, when not the same as cancel. */
  back?: boolean
}

export interface Choice<T> {
  title?: string
  /** What is chosen, where no title says it. */
  label?: string
  cancel?: string
  /** A tap then only marks an option, and this button takes it: for what can't be undone. */
  confirm?: string
  options: { text: string; value: T; note?: string; disabled?: boolean }[]
  /** Which of them holds now. */
  chosen?: T
}

interface Open<Shape, Answer> {
  id: number
  shape: Shape
  answer(value: Answer): void
}

/** What `PromptHost` draws. */
export const openQuestions = shallowReactive<Open<Question, boolean>[]>([])
export const openChoices = shallowReactive<Open<Choice<unknown>, unknown>[]>([])

let lastId = 0

function open<Shape, Answer>(list: Open<Shape, Answer>[], shape: Shape, none: Answer): Promise<Answer> {
  return new Promise((resolve) => {
    const answer = (value: Answer) => {
      const at = list.indexOf(entry)
      if (at < 0) return
      list.splice(at, 1)
      gone()
      resolve(value)
    }
    const entry = { id: ++lastId, shape, answer }
    const gone = openLayer(() => answer(none))
    list.push(entry)
  })
}

/** Asks a question over the page; false when the officer cancels or goes back. */
export function ask(question: Question | string): Promise<boolean> {
  const shape = typeof question === 'string' ? { title: question } : question
  return withoutLoading(() => open(openQuestions, shape, shape.back ?? false))
}

/** Offers a list to choose one from; undefined when the officer chooses none. */
export function pick<T>(choice: Choice<T>): Promise<T | undefined> {
  const asked = withoutLoading(() => open(openChoices, choice as Choice<unknown>, undefined))
  return asked as Promise<T | undefined>
}
