import type { ChoosesActs } from '@/components/choose/acts'
import type { ChosenPerson } from '@/components/people/useChosenPeople'

declare module '@/stack' {
  interface Pages {
    /** Starts from what `startChoice` was given, and keeps its changes there when it is left by back. */
    'pages/comPages/choosePeople': { answer: ChosenPerson[] }
    'pages/comPages/checkPro/entryPro': {
      args: {
        /** JSON: the product that a look-up hands over. */
        illegalProduct?: string
        /** 1 an investigation, 2 an inspection, 3 a simple procedure goes on with it. */
        from?: string
      }
    }
    'pages/comPages/checkUnlawful/index': ChoosesActs
    'pages/comPages/checkUnlawful/search': ChoosesActs
    'pages/comPages/checkUnlawful/unlawful': ChoosesActs
    /** Drafts a text in conversation; answers the draft that the officer takes, as HTML. */
    'pages/comPages/aimake/noticeAiMake': {
      args: { hello: string; aiModule: 'mail' | 'notice' }
      answer: string
    }
  }
}
