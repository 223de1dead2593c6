import type { ChosenPerson } from '@/components/people/useChosenPeople'

declare module '@/stack' {
  interface Pages {
    /** Starts from what `startRecipients` was given, and keeps its changes there when it is left by back. */
    'pages/comPages/choosePeople': { args: {}; answer: ChosenPerson[] }
    'pages/comPages/peopleSearch': { args: {} }
    'pages/comPages/customGrouping': { args: {} }
    /** Drafts a text in conversation; answers the draft that the officer takes, as HTML. */
    'pages/comPages/aimake/noticeAiMake': {
      args: { hello: string; aiModule: 'mail' | 'notice' }
      answer: string
    }
  }
}
