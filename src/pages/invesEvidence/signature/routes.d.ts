export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/signature/index': {
      args: {
        fileType: string
        id: string
        /** 1 the party, 2 the witness. */
        type?: string
        /** With which end time the document was shown. */
        endTime?: string
        /** As of when it was shown. */
        updateTime?: string
        /** What was said about its pictures before. */
        signContent?: string
        /** 1: the party has said that with its signature, and a witness signs beside it. */
        partySaid?: string
      }
      /** What the decision of a fine on the spot said when the party was shown it. */
      handed: string
    }
  }
}
