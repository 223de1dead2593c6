import type { Route } from '@/stack'

/** The arguments of all look-ups: a text to search for, or the keys of a record. */
interface Lookup {
  args: {
    /** Set, the page searches at once; its number says by which of the keys below. */
    modeId?: string
    searchKey?: string
    navTitle?: string
    id?: string
    typeId?: string
    /** JSON: a scanned record. */
    data?: string
    title?: string
    scsjStr?: string
    // Seeds
    number?: string
    varietyName?: string
    cropName?: string
    creditCode?: string
    license?: string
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
