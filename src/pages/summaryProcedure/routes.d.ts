import type { CaseChange } from '@/api/case/investigation'

declare module '@/stack' {
  interface Pages {
    'pages/summaryProcedure/index': {
      args: {
        /** Only the cases that came from this inspection. */
        checklistId?: string
      }
      /** What a new case takes over from an inspection or a licence: its form opens at once. */
      handed: CaseChange
    }
    'pages/summaryProcedure/fileItem': { args: { id: string } }
    'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour': {
      args: {
        id: string
        /** 1: the decision stands already, and its penalty is changed. */
        from?: string
      }
    }
    'pages/summaryProcedure/newVersionSumPro/seeFile': { args: { id: string } }
  }
}
