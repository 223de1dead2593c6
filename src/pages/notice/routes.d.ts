import type { DictEntry } from '@/api/user'

declare module '@/stack' {
  interface Pages {
    'pages/notice/searchMore': {
      args: {
        /** "1" published, "0" drafts. */
        status: string
        searchText?: string
      }
    }
    'pages/notice/chooseType': { args: { id?: string }; answer: DictEntry }
    'pages/notice/myNoticeDetail': {
      args: {
        id: string
        /** "2": the publisher looks at his own notice. */
        type?: string
      }
    }
  }
}
