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
        /** The confirmation page's query from the value of its `appid` on; without it, the app's own id alone. */
        params?: string
      }
    }
  }
}
