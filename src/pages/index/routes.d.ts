export {}

declare module '@/stack' {
  interface Pages {
    /** `uuid` names the login at the desktop whose code was scanned. */
    'pages/index/authorization': { handed: { uuid: string } }
    /** `count`: how many parties the officer's unit looks after. */
    'pages/index/statistics': { args: { count?: string } }
    /** Lists the cases that a figure counts. `openCaseList` writes these arguments; records and lists are JSON. */
    'pages/index/statisticsCase': {
      args: {
        /** The area whose figure was tapped: an `AreaCount`. */
        areaData?: string
        /** The category whose figure was tapped: a `VarietyCount`, of which only the `varietyTypeId` is read. */
        typeData?: string
        /** -1 all, 1 simple, 2 general procedure. */
        lawType?: string
        /** The first and the last day, or nothing. */
        dateRange?: string
        /** The area chosen in the filter, as the steps from its province down. */
        searchAddress?: string
        /** The name of that area. */
        searchAddressStr?: string
      }
    }
    /** `item` is a `StatisticsCase`. */
    'pages/index/statisticsCaseDetail': { args: { item: string } }
    /** The web page to which the code on a package of seeds leads. */
    'pages/thirdPage/seed': { handed: { url: string } }
    /** `code` is the scanned one, by which the desktop gets the text. */
    'pages/scanPage/voiceInput': { args: { code: string } }
  }
}
