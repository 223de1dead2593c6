/** Steps that take nothing belong to the inspection in hand. */
declare module '@/stack' {
  interface Pages {
    'pages/lawEnforcementCheck/index': { args: { navTitle?: string } }
    'pages/lawEnforcementCheck/checkRecord': {
      args: {
        /** Missing for a new inspection. */
        id?: string
        navTitle?: string
        /** "true": seen from a task, where only its documents count. */
        taskFlow?: string
        /** "true": begun against a licence's product, which waits under `illegalProduct`. */
        isLicense?: string
      }
    }
    'pages/lawEnforcementCheck/checkNo/checkNo': { args: { isLicense?: string } }
    'pages/lawEnforcementCheck/summaryPro/index': { args: { checklistId: string } }
    'pages/lawEnforcementCheck/workTask/workTask': {
      args: {
        navTitle?: string
        /** "2": a case of the simple procedure is bound, and not the inspection in hand. */
        from?: string
        /** That case's. */
        id?: string
        /** The plan to which that case is bound. */
        sumWorkPlanId?: string
      }
    }
  }
}

export {}
