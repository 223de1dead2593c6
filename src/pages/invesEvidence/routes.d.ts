export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/index': {
      args: {
        /** JSON: the law type and the products (`productVOList`) that a new case is begun with. */
        paramsData?: string
        /** "1" with it. */
        from?: string
      }
    }
    'pages/invesEvidence/add': {
      args: {
        id: string
        /** "1" right after the case was begun. */
        isAdd?: string
      }
    }
    'pages/invesEvidence/basicInfo/index': { args: { id: string } }
  }
}
