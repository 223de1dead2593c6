/**
 * Registers two pages about a checked object in `Pages`, with their required arguments.
 */
export {}

declare module '@/stack' {
  interface Pages {
    'pages/checkObject/detail': { args: { checkObjectsDirectoryId: string } }
    'pages/checkObject/ledger': {
      args: {
        /** 1 bought, 2 sold, 3 in stock. */
        type: string
        creditCode: string
      }
    }
  }
}
