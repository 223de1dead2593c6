import { ask } from './prompts'

/** Asks before a generated text or a template replaces what the officer has written himself: `what` names that. */
export const confirmReplacement = (what: string, title = '替换') =>
  ask({ title, message: `已填写的${what}将被替换。`, confirm: '替换' })
