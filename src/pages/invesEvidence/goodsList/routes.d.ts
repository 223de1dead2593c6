import type { Goods } from '@/api/case/goodsList'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/goodsList/edit': {
      args: {
        /** Missing for a new list. */
        id?: string
        /** "1": other documents name it, so that it stays as it is. */
        isExistsRel?: string
        /** The list that a new one begins as. */
        copyOf?: string
      }
    }
    'pages/invesEvidence/goodsList/addManual': {
      args: {
        /** "1": the row is only shown. */
        fixed?: string
      }
      /** Missing for a new row. */
      handed: Goods
      answer: Goods
    }
  }
}
