export {}

declare module '@/stack' {
  interface Pages {
    'pages/lawHeadlines/index': { args: { navTitle?: string } }
    'pages/lawHeadlines/details': { args: { id: string } }
  }
}
