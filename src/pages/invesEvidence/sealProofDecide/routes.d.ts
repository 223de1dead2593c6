import type { ChoosesOfficers } from '@/components/choose/officers'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/sealProofDecide/index': {
      args: {
        /** Missing for a new decision. */
        id?: string
        /** Of a new one: 1 sealing, 2 seizure. */
        type?: string
      }
    }
    'pages/invesEvidence/sealProofDecide/record': ChoosesOfficers
  }
}
