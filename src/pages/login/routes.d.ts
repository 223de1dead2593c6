export {}

declare module '@/stack' {
  interface Pages {
    'pages/login/smsLogin': { args: { back?: string } }
    'pages/login/pwdLogin': { args: { back?: string } }
    'pages/login/oneclickLogin': { args: { back?: string } }
    'pages/login/perfectInfo': {
      args: {
        /** JSON: the account under approval, as far as it is known. */
        loginCountInfo?: string
      }
      /** The record was saved. */
      answer: true
    }
    'pages/privacy/index': { args: { type?: string } }
  }
}
