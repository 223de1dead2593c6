import type { Route } from '@/stack'

/** The arguments of all look-ups: a text to search for, or the keys of a record. */
interface Lookup {
  args: {
    /**
     * Most lists that are opened with a `modeId` search for the `searchKey` at once. To the page of a record, the
     * `modeId` says which of the other arguments name the record.
     */
    modeId?: string
    searchKey?: string
    navTitle?: string
    id?: string
    typeId?: string
    /** JSON: a scanned record. */
    data?: string
    title?: string
    /** The month of a record that is kept by month. */
    scsjStr?: string
    // Seeds
    number?: string
    varietyName?: string
    cropName?: string
    creditCode?: string
    license?: string
    /** If it is set, `searchKey` is the number of a licence, and only the filings of that licence are listed. */
    seedLicense?: string
    // Pesticides
    pdtPesticideRegisterId?: string
    registerId?: string
    constituentCn?: string
    constituentEn?: string
    enterpriseName?: string
    // Veterinary drugs
    xkzh?: string
    gmpZsh?: string
    pdtBeastGmpId?: string
    // Fertilisers
    entName?: string
  }
}

declare module '@/stack' {
  interface Pages extends Record<Extract<Route, `pages/license/${string}`>, Lookup> {}
}
