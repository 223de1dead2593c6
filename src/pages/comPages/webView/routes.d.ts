export {}

declare module '@/stack' {
  interface Pages {
    'pages/comPages/webView/web': {
      args: {
        /** The file's stored path or address, as a JSON text. */
        item: string
        type?: string
        m?: string
      }
    }
  }
}
