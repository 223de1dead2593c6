export {}

declare module '@/stack' {
  interface Pages {
    'pages/mailbox/mailList': {
      args: {
        /** The folder's title. */
        title: string
      }
    }
    'pages/mailbox/search': { args: { pageTitle: string } }
    'pages/mailbox/detail': {
      args: {
        id: string
        /** The folder's title. */
        pageTitle: string
      }
    }
  }
}
