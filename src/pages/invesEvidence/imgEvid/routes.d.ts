export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/imgEvid/evidForm': {
      args: {
        /** Missing for a new item. */
        id?: string
        /** Of a new one: its type of evidence, and both their places on the sheet. */
        classifyName?: string
        classifyOrderNo?: string
        orderNo?: string
        /** Its kind. */
        type?: string
        /** Set: the officer goes on after another one. */
        next?: string
      }
    }
    'pages/invesEvidence/imgEvid/addType': {
      args: {
        /** Missing for a new type. */
        classifyName?: string
        classifyOrderNo: string
      }
    }
  }
}
