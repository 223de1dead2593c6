export {}

declare module '@/stack' {
  interface Pages {
    'pages/forgotPwd/index': { args: {} }
    'pages/forgotPwd/resetPwd': { args: {}; handed: { mobile: string } }
  }
}
