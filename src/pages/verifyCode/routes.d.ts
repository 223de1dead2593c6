export {}

declare module '@/stack' {
  interface Pages {
    'pages/verifyCode/index': {
      /** `sendType`: 1 registration, 2 forgotten password, 3 new number, 4 sign-in. */
      handed: { mobile: string; sendType: number; setpwd?: number }
      /**
       * The typed code, once the back end has accepted it; the page may send it more than once. Empty if the
       * number's account waits for its approval.
       */
      events: { smsCode: string }
    }
  }
}
