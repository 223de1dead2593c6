/**
 * Merges one page into `Pages`, whose `mobile` comes under `handed`, not `args`.
 */
export {}

declare module '@/stack' {
  interface Pages {
    'pages/forgotPwd/resetPwd': { handed: { mobile: string } }
  }
}
