import type { Route } from '@/stack'

/** The arguments of all look-ups: a text to search for, or the keys of a record. */
interface Lookup {
  args: {
    /**
     * With it most lists search as soon as they open. On pages that find a record by different keys, its number says by
     * which of those below.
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
