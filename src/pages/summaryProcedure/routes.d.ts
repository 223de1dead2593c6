export {}

declare module '@/stack' {
  interface Pages {
    'pages/summaryProcedure/index': {
      args: {
        /** JSON: the law type and the products (`productVOList`) that a new case is begun with. */
        paramsData?: string
      }
    }
  }
}
