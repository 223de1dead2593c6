declare module '@/stack' {
  interface Pages {
    'pages/messageList/details': {
      args: {
        /** The text of the message. */
        center: string
        id?: string
        navTitle?: string
      }
      events: { read: string }
    }
  }
}

export {}
