import type { UserRecord } from '@/api/user'

declare module '@/stack' {
  interface Pages {
    'pages/my/index': { args: {}; offers: { modalConfirm(type: number): void } }
    'pages/my/userInfo/index': { args: {} }
    'pages/my/userInfo/modifyInfo': {
      args: {}
      handed: {
        title: string
        /** 1 name, 3 e-mail, 4 certificate number. */
        type: 1 | 3 | 4
        /** What it is now. */
        value: string
        id: string
        postIdList: UserRecord['postIdList']
      }
    }
    'pages/my/accountSecurity/index': { args: {} }
    'pages/my/accountSecurity/modifyPwd': { args: {} }
    'pages/my/accountSecurity/setPwd': { args: {}; handed: { mobile: string; loginName: string } }
    'pages/my/signature/index': { args: {} }
    'pages/my/signature/signName': { args: {} }
    'pages/my/signature/transition': { args: {} }
    /** `removed` is the headline that is no favourite any more. */
    'pages/my/collect/index': { args: {}; offers: { initData(removed: string): void } }
    'pages/my/collect/search': { args: {}; offers: { goSearch(): void } }
    'pages/my/collect/searchList': {
      args: { searchText: string }
      offers: { goSearch(removed: string): void }
    }
    'pages/my/aboutUs/index': { args: {} }
    'pages/my/aboutUs/pcLink': { args: {} }
  }
}
