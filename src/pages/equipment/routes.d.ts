/**
 * Adds two pages to `Pages`; without this export the block would declare `@/stack` anew, not
 * extend it.
 */
export {}

declare module '@/stack' {
  interface Pages {
    'pages/equipment/searchList': {
      args: {
        /** The category's number. */
        type: string
        value: string
      }
    }
    'pages/equipment/detail': { args: { id: string; name?: string } }
  }
}
