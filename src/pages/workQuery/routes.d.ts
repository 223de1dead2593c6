export {}

declare module '@/stack' {
  interface Pages {
    'pages/workQuery/index': { args: { beginDate?: string; endDate?: string } }
  }
}
