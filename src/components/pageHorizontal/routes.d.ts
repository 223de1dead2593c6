export {}

interface StoredFile {
  /** The file's folder in the file service, and its name there. */
  downloadPath?: string
  newFileName?: string
  navTitle?: string
}

declare module '@/stack' {
  interface Pages {
    'components/pageHorizontal/pageHorizontal': {
      args: {
        /** The number of a seed variety, whose page replaces this one. */
        numbe?: string
        /** The kind of the variety: "1" approved, "2" registered. */
        typeId?: string
        /** Passed on, but the variety is found by its number. */
        id?: string
      }
    }
    /** Does the same as `pageHorizontal`. */
    'components/pageHorizontal/pageHorizontalDouble': {
      args: { numbe?: string; typeId?: string; id?: string }
    }
    /** Shows the label of the pesticide that has this certificate. */
    'components/pageHorizontal/pageHorizontalHTML': { args: { certificateCode?: string; navTitle?: string } }
    /** The inspected party signs the record of the inspection that the officer has open. */
    'components/pageHorizontal/pageHorizontalSign': {
      args: {
        /** The `fileId` of the `InspectionPaper` that the party has read. */
        fileId: string
        /** The signature and the opinion that the party gave before. */
        sign?: string
        personOpinion?: string
        /**
         * In spite of its name, "true" stands for any regional form of the record. On these the party gives no opinion.
         */
        isAnimal?: string
      }
    }
    /** Shows a web page, such as the source of a registry's record. `path` is its address. */
    'components/pageHorizontal/pageVerticalHTML': { args: { path?: string; navTitle?: string } }
    'components/pageHorizontal/pageVerticalPDF': {
      args: StoredFile & {
        /** The name that the file had when it was uploaded. */
        sourceFileName?: string
      }
    }
    'components/pageHorizontal/pageHorizontalPDF': { args: StoredFile }
    /** Shows a seed licence as it is printed. */
    'components/pageHorizontal/pageHorizontalImgBook': {
      args: {
        /** The id of the licence. */
        id: string
        /** 1 the main certificate (主证), 2 the deputy one with the varieties (副证). */
        type?: string
        /** Comes with links, but the page has no title bar. */
        navTitle?: string
      }
    }
  }
}
