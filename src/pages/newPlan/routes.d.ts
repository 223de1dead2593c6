import type { ChoosesObjects } from '@/components/choose/objects'
import type { ChoosesOfficers } from '@/components/choose/officers'

declare module '@/stack' {
  interface Pages {
    'pages/newPlan/index': {
      args: {
        /** The id of the plan that is changed or copied; missing for a new plan. */
        id?: string
        method?: 'modify' | 'copy'
      }
    }
    'pages/newPlan/checkObject': ChoosesObjects
    'pages/newPlan/checkPerson': ChoosesOfficers
    'pages/newPlan/search': ChoosesObjects
  }
}
