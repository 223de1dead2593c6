import { shallowReactive } from 'vue'
import { registerLayer } from '@/stack'
import { withoutLoading } from '@/utils/tipTool'

export interface Question {
  title?: string
  message?: string | string[]
  confirm?: string
  /** With an empty text there is only the button that confirms. */
  cancel?: string
}

export interface Choice<T> {
  title?: string
  /** The name of the list for screen readers, if there is no title. */
  label?: string
  cancel?: string
  /**
   * With this text, a tap on an option only marks it, and a button with the text confirms the choice. For choices that
   * can't be undone.
   */
  confirm?: string
  options: { text: string; value: T; note?: string; disabled?: boolean }[]
  /** The value of the present choice, which is marked. */
  chosen?: T
}

/** A question or choice on the screen, until the officer has answered. */
interface OpenPrompt<Prompt, Answer> {
  id: number
  prompt: Prompt
  answer(value: Answer): void
}

/** The open questions and choices, which `PromptHost` draws. */
export const openQuestions = shallowReactive<OpenPrompt<Question, boolean>[]>([])
export const openChoices = shallowReactive<OpenPrompt<Choice<unknown>, unknown>[]>([])

let lastId = 0

function openPrompt<Prompt, Answer>(
  list: OpenPrompt<Prompt, Answer>[],
  prompt: Prompt,
  answerIfClosed: Answer,
): Promise<Answer> {
  return new Promise((resolve) => {
    // `entry` and `unregisterLayer`, which it uses, are set before anybody can answer.
    const answer = (value: Answer) => {
      const index = list.indexOf(entry)
      // A second tap comes after the answer.
      if (index < 0) return
      list.splice(index, 1)
      unregisterLayer()
      resolve(value)
    }
    const entry = { id: ++lastId, prompt, answer }
    const unregisterLayer = registerLayer(() => answer(answerIfClosed))
    list.push(entry)
  })
}

/**
 * True: the officer confirms. False: he cancels. Undefined: the question closes without a tap on a button, by the back
 * key or with its page.
 */
export const askUnlessBack = (question: Question) =>
  withoutLoading(() => openPrompt<Question, boolean | undefined>(openQuestions, question, undefined))

/** Going back means the same as cancelling. */
export async function ask(question: Question | string): Promise<boolean> {
  const answer = await askUnlessBack(typeof question === 'string' ? { title: question } : question)
  return answer ?? false
}

/** Undefined when the officer chooses none. */
export function pick<T>(choice: Choice<T>): Promise<T | undefined> {
  const asked = withoutLoading(() => openPrompt(openChoices, choice as Choice<unknown>, undefined))
  return asked as Promise<T | undefined>
}
