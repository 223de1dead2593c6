import type { CaseChange } from '@/api/case/investigation'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/index': {
      args: {
        /** Only the cases that came from this inspection. */
        checklistId?: string
      }
      /** What a new case begins with, from an inspection or a licence: its form opens at once. */
      handed: CaseChange
    }
    'pages/invesEvidence/add': {
      args: {
        id: string
        /** "1" right after the case was begun. */
        isAdd?: string
      }
    }
    'pages/invesEvidence/basicInfo/index': { args: { id: string } }
  }
}
