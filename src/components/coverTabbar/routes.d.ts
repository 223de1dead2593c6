export {}

declare module '@/stack' {
  interface Pages {
    'components/coverTabbar/index': {
      args: {
        /** Which prompt: one of the `promptTypes`. */
        type?: string
        modalTitle?: string
        modalCont?: string
        confirmText?: string
        cancelText?: string
        /** "1" hides the cancel button. */
        showCancelButton?: string
        /** 1 signs in again, 2 opens the app's settings; else the opener gets the answer. */
        action?: string
        /** For `photoSource`: the sources to choose from, as JSON. */
        bottomModalCont?: string
        /** For `phoneNumbers`: the person, as JSON. */
        currentPeople?: string
        /** For `shareFile`: what is shared, as JSON. */
        needShareContent?: string
        /** For `sealPassword` and `stampMode`: the case of a fine on the spot. */
        id?: string
        /** For `flowRecord` and `stampMode`: the document to be sealed. */
        writId?: string
        /** This field and the next two, for `stampMode`, are as in `DocumentToSeal`. */
        gpId?: string
        signTitle?: string
        writCode?: string
        /** For `noApprover`: the message. */
        hasApprover?: string
      }
      /**
       * What was pressed: "confirm" (from `message`), the number to dial (`phoneNumbers`), "enabled" (`sealPassword`),
       * the id of a source (`photoSource`) or "applied" (`stampMode`). The other prompts answer nothing.
       */
      answer: string
    }
    /**
     * A guide. From `manage` until it closes, the page below shows its buttons for adding and removing applications.
     */
    'components/coverTabbar/applyDirection': { events: { manage: void } }
    'components/model/pageModel': {
      args: {
        /** "print" prints the document of an inspection. Otherwise it is opened. */
        type?: string
        /** Which document: an `InspectionPaperQuery`, as JSON. */
        reqData?: string
      }
    }
  }
}
