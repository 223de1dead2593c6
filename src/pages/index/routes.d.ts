export {}

declare module '@/stack' {
  interface Pages {
    'pages/index/index': {
      offers: {
        /** True while the officer may be asked to complete number and signature. */
        showInfo: boolean
        showMsg: boolean
        /** False while the first-use guide is still to be seen. */
        newUserToastFinish: boolean
        modalConfirm(type: number): void
      }
    }
    'pages/index/applyManage': {
      args: { navTitle?: string }
      offers: { manage(): void; cancelMange(): void }
    }
    'pages/index/authorization': { handed: { uuid: string } }
    'pages/index/statistics': { args: { count?: string } }
    'pages/thirdPage/seed': { handed: { url: string } }
    'pages/scanPage/voiceInput': { args: { code: string } }
  }
}
