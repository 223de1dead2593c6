export {}

declare module '@/stack' {
  interface Pages {
    'pages/comPages/webView/viewBook': {
      args: {
        /** The number of its kind. */
        fileType: string
        id: string
        /** The title of its approval: the document with its number. */
        signTitle?: string
        /** What was said about its pictures before, for the signer to confirm. */
        signContent?: string
        /** The file that is shown in place of a generated one. */
        fileSrc?: string
      }
    }
    /** The decision of a fine on the spot that was written item by item. */
    'pages/comPages/webView/procedureViewBook': { args: { id: string } }
    'pages/comPages/webView/web': {
      args: {
        /** The file's stored path or address, as a JSON text. */
        item: string
        type?: string
        m?: string
      }
    }
  }
}
