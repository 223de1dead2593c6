export {}

declare module '@/stack' {
  interface Pages {
    'pages/index/index': {
      args: {}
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
    'pages/index/authorization': { args: {}; handed: { uuid: string } }
    'pages/thirdPage/seed': { args: {}; handed: { url: string } }
    'pages/scanPage/voiceInput': { args: { code: string } }
  }
}
