export {}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/sceneRecord/infoRecord': {
      args: {
        /** Missing for a new record. */
        id?: string
        /** Of a new one: 1 sealing, 2 seizure. */
        type?: string
      }
    }
    'pages/invesEvidence/sceneRecord/detail': { args: { id: string } }
    'pages/invesEvidence/sceneRecord/tempList': { answer: string }
  }
}
