import type { TaskArgs } from '@/services/tasks'

declare module '@/stack' {
  interface Pages {
    /** `tab` is the number of the folder to begin with; the dates limit what was done or begun. */
    'pages/process/index': { args: { tab?: string; beginDate?: string; endDate?: string } }
    'pages/process/detail': { args: TaskArgs }
    /** Who takes the next step, and which one that is. */
    'pages/process/approvePeople': {
      args: { taskId: string }
      answer: { step: string; userIds: string[] }
    }
    /** Colleagues who are to agree too. */
    'pages/process/countersignPeople': { args: { taskId: string }; answer: string[] }
    /** By name, among those who can take a step or within a department. */
    'pages/process/peopleSearch': { args: { taskId?: string; taskDefKey?: string; officeId?: string } }
    'pages/process/customGrouping': { args: { taskId: string } }
    'pages/process/tempList': { answer: string }
    'pages/process/search': { args: { beginDate?: string; endDate?: string } }
    /** `type` is the number of the folder. */
    'pages/process/searchMore': {
      args: { type: string; searchText: string; beginDate?: string; endDate?: string }
    }
    'pages/process/start': {
      args: { procDefId: string; procDefKey: string; title: string; formTitle: string; formUrl: string }
      /** The process runs. */
      answer: true
    }
  }
}
