export {}

declare module '@/stack' {
  interface Pages {
    'pages/wechat/bindUser': {
      args: {
        /** JSON: what is known of the binding before the back end answers. */
        wxInfo?: string
      }
    }
    'pages/wechat/messagePush': {
      args: {
        navTitle?: string
        /** The rest of the confirmation page's query, after its app id. */
        params?: string
      }
    }
  }
}
