import type { Route } from '@/stack'

/** The arguments of all look-ups: a text to search for, or the keys of a record. */
interface Lookup {
  args: {
    /**
     * Most lists search for the `searchKey` as soon as they open if there is a `modeId`. A page that can find its
     * record by different arguments has a `modeId` for each of them.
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
