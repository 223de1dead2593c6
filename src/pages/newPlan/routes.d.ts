import type { ChoosesObjects } from '@/components/choose/objects'
import type { ChoosesOfficers } from '@/components/choose/officers'

declare module '@/stack' {
  interface Pages {
    'pages/newPlan/checkObject': ChoosesObjects
    'pages/newPlan/checkPerson': ChoosesOfficers
    'pages/newPlan/search': {
      args: {
        /** Set: officers; else check objects. */
        page?: string
      }
    }
  }
}
