export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/proconfirmNotice/addEdit': { args: { id?: string } }
  }
}
