export {}

declare module '@/stack' {
  interface Pages {
    'pages/index/authorization': { handed: { uuid: string } }
    'pages/index/statistics': { args: { count?: string } }
    /** The cases behind a figure; records travel as JSON. */
    'pages/index/statisticsCase': {
      args: {
        /** The row of an area that was tapped. */
        areaData?: string
        /** The row of a category. */
        typeData?: string
        /** -1 all, 1 simple, 2 general procedure. */
        lawType?: string
        /** The first and the last day, or nothing. */
        dateRange?: string
        /** The area that was chosen, from the province down. */
        searchAddress?: string
        searchAddressStr?: string
      }
    }
    /** `item` is a `StatisticsCase`. */
    'pages/index/statisticsCaseDetail': { args: { item: string } }
    'pages/thirdPage/seed': { handed: { url: string } }
    'pages/scanPage/voiceInput': { args: { code: string } }
  }
}
