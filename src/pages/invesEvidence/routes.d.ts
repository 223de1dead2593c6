export {}

declare module '@/stack' {
  interface Pages {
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
