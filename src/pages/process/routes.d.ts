import type { TaskArgs } from '@/services/tasks'

declare module '@/stack' {
  interface Pages {
    /**
     * `tab` is the number of the tab to begin with, counted from 1. With dates, only the tasks that were finished and
     * the processes that were begun between them are listed. Tasks that still wait are always listed.
     */
    'pages/process/index': { args: { tab?: string; beginDate?: string; endDate?: string } }
    'pages/process/detail': { args: TaskArgs }
    /** Chooses the next step and the officers who take it. */
    'pages/process/approvePeople': {
      args: { taskId: string }
      answer: { step: string; userIds: string[] }
    }
    /** Chooses colleagues who sign at the same step; answers their ids. */
    'pages/process/countersignPeople': { args: { taskId: string }; answer: string[] }
    /**
     * Chooses people by their names, and stores the choice, which the page below reads there. Offered are with `taskId`
     * and `taskDefKey` those who can take the step, with `officeId` those of a unit or department, and without any of
     * these all of the officer's unit.
     */
    'pages/process/peopleSearch': { args: { taskId?: string; taskDefKey?: string; officeId?: string } }
    /** Chooses people by the officer's own groups. The choice is stored, and `approvePeople` reads it there. */
    'pages/process/customGrouping': { args: { taskId: string } }
    /** Chooses a stored opinion; answers its text. */
    'pages/process/tempList': { answer: string }
    'pages/process/search': { args: { beginDate?: string; endDate?: string } }
    /** Searches one tab of `pages/process/index`. `type` is its number, counted from 1. */
    'pages/process/searchMore': {
      args: { type: string; searchText: string; beginDate?: string; endDate?: string }
    }
    'pages/process/start': {
      args: { procDefId: string; procDefKey: string; title: string; formTitle: string; formUrl: string }
      /** Given once the process has begun. */
      answer: true
    }
  }
}
