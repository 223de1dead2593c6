import type { SimpleCaseSeed } from '@/api/checklist'

declare module '@/stack' {
  interface Pages {
    'pages/summaryProcedure/index': {
      args: {
        /** Only the cases that came from this inspection. */
        checklistId?: string
        /** JSON: the law type and the products (`productVOList`) that a new case is begun with. */
        paramsData?: string
      }
      /** What a new case takes over from an inspection: its form opens at once. */
      handed: SimpleCaseSeed
    }
  }
}
