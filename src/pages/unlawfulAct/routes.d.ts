export {}

declare module '@/stack' {
  interface Pages {
    'pages/unlawfulAct/index': { args: {} }
    'pages/unlawfulAct/detail': { args: { id: string } }
  }
}
