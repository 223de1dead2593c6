export {}

declare module '@/stack' {
  interface Pages {
    'components/coverTabbar/index': {
      args: {
        /** Which prompt. */
        type?: string
        modalTitle?: string
        modalCont?: string
        confirmText?: string
        cancelText?: string
        /** "1" hides the cancel button. */
        showCancelButton?: string
        /** 1 signs in again, 2 opens the app's settings; else the opener gets the answer. */
        action?: string
        /** JSON: the choices of type 8. */
        bottomModalCont?: string
        /** JSON: the person of type 5. */
        currentPeople?: string
        /** JSON: what type 9 shares. */
        needShareContent?: string
        id?: string
        writId?: string
        gpId?: string
        signTitle?: string
        writCode?: string
        /** Why type 16 can't go on. */
        hasApprover?: string
      }
      /**
       * What was pressed: "confirm" (1, 2), the number to dial (5), "enabled" (6), an item's id (8) or
       * "applied" (13). Nothing from the other prompts.
       */
      answer: string
    }
    /** `manage`: the page below shows how applications are managed, until the guide closes. */
    'components/coverTabbar/applyDirection': { events: { manage: void } }
    'components/model/pageModel': { args: { type?: string; reqData?: string } }
  }
}
