export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/evidenceFirstkept/addEdit': { args: { id?: string } }
  }
}
