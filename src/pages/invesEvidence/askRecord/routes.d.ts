export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/askRecord/recordInfo': {
      args: {
        /** Missing for a new record. */
        id?: string
      }
    }
    'pages/invesEvidence/askRecord/askQuestion': { args: { id: string } }
  }
}
