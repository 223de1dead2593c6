export {}

declare module '@/stack' {
  interface Pages {
    'pages/law/detail': {
      args: {
        id: string
        /** The anchor of the article to open at. */
        currentId?: string
      }
    }
  }
}
