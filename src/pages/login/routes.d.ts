export {}

declare module '@/stack' {
  interface Pages {
    'pages/login/smsLogin': { args: { back?: string } }
    'pages/login/pwdLogin': { args: { back?: string } }
    'pages/login/oneclickLogin': { args: { back?: string } }
    'pages/privacy/index': { args: { type?: string } }
  }
}
