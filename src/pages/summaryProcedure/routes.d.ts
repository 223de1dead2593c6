import type { CaseChange } from '@/api/case/investigation'
import type { Clause } from '@/rules/penaltySentence'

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
    'pages/summaryProcedure/newVersionSumPro/chooseIllegal': {
      args: { lawTypeCode?: string; title?: string }
      /** What is chosen already, typed clauses too; all of it comes back. */
      handed: Clause[]
      answer: Clause[]
    }
    'pages/summaryProcedure/newVersionSumPro/seeFile': { args: { id: string } }
  }
}
