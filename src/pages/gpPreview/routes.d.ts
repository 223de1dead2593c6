export {}

declare module '@/stack' {
  interface Pages {
    'pages/gpPreview/index': { args: { gpId: string } }
  }
}
