export {}

declare module '@/stack' {
  interface Pages {
    'pages/helpFeedback/helponeList': { args: { parentId: string; title?: string } }
    'pages/helpFeedback/helptwoList': { args: { parentId: string; id?: string; title?: string } }
    'pages/helpFeedback/helpDetail': { args: { id: string; name?: string } }
  }
}
