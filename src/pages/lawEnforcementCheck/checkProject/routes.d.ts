import type { InspType } from '@/api/inspection/items'

declare module '@/stack' {
  interface Pages {
    /** Of the inspection in hand. Without a kind it is a step on the inspection's road and leads on to the next. */
    'pages/lawEnforcementCheck/checkProject/checkProject': {
      args: {
        inspType?: InspType
        /** The family of the product that is being checked. */
        productType?: string
      }
    }
    'pages/lawEnforcementCheck/checkProject/checkProjectItem': {
      args: {
        classifyId: string
        /** What the catalogue shows: 0 nothing is chosen, 2 all is, 1 as the back end has it. */
        isChoose: string
        title: string
        lawTypeCode: string
        inspType?: InspType
      }
      /** How many were chosen, when that was saved. */
      answer: number
    }
  }
}
