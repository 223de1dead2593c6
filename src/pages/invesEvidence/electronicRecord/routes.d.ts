export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/electronicRecord/edit': { args: { id?: string } }
    'pages/invesEvidence/electronicRecord/writeRecord': { args: { id: string } }
  }
}
