import type { SimpleCaseSeed } from '@/api/checklist'

declare module '@/stack' {
  interface Pages {
    'pages/summaryProcedure/index': {
      args: {
        /** Only the cases that came from this inspection. */
        checklistId?: string
      }
      /** What a new case takes over from an inspection or a licence: its form opens at once. */
      handed: Partial<SimpleCaseSeed>
    }
  }
}
