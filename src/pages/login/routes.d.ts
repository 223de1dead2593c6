export {}

declare module '@/stack' {
  interface Pages {
    // With any text in `back`, a login page has a title bar, whose arrow leads back to the page below.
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
    'pages/privacy/index': {
      args: {
        /** 1 the user agreement, 2 the privacy policy, 3 to 5 the terms of a carrier for its login. */
        type?: string
      }
    }
  }
}
