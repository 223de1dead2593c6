export {}

declare module '@/stack' {
  interface Pages {
    'pages/unlawfulAct/detail': { args: { id: string } }
  }
}
