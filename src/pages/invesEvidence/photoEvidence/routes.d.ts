export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/photoEvidence/evidence': {
      args: {
        /** Missing for a new record. */
        id?: string
        /** Of a new one: 1 inspection, 2 survey. */
        type?: string
      }
    }
  }
}
