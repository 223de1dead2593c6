import type { UserRecord } from '@/api/user'

declare module '@/stack' {
  interface Pages {
    'pages/my/userInfo/modifyInfo': {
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
    'pages/my/accountSecurity/setPwd': { handed: { mobile: string; loginName: string } }
    'pages/my/collect/searchList': { args: { searchText: string } }
  }
}
