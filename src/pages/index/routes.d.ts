export {}

declare module '@/stack' {
  interface Pages {
    'pages/index/authorization': { handed: { uuid: string } }
    'pages/index/statistics': { args: { count?: string } }
    'pages/thirdPage/seed': { handed: { url: string } }
    'pages/scanPage/voiceInput': { args: { code: string } }
  }
}
