export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/checkRecord/infoRecord': {
      args: {
        /** Missing for a new record. */
        id?: string
        /** Of a new one: 1 inspection, 2 survey. */
        type?: string
      }
    }
    'pages/invesEvidence/checkRecord/detail': { args: { id: string } }
    'pages/invesEvidence/checkRecord/tempList': { answer: string }
  }
}
