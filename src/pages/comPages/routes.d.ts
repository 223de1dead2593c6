import type { AiModule, LetterKind } from '@/api/assistant'
import type { GoodsListName } from '@/api/case/goodsList'
import type { ChoosesActs } from '@/components/choose/acts'
import type { ChoosesProduct, EntersProduct } from '@/components/choose/products'
import type { ChosenPerson } from '@/components/people/useChosenPeople'

declare module '@/stack' {
  interface Pages {
    /**
     * Chooses the recipients of a letter. Whoever opens the page first stores those who are already chosen, by
     * `storeChosenPeople()`. Changes stay there even if the officer goes back.
     */
    'pages/comPages/choosePeople': { answer: ChosenPerson[] }
    'pages/comPages/checkPro/index': ChoosesProduct
    'pages/comPages/checkPro/entryPro': EntersProduct
    'pages/comPages/checkPro/proConfirm': EntersProduct
    /** Lists the products of the open case or, with `gpProofId`, those of another investigation. */
    'pages/comPages/checkPro/proCatalog': { args: { gpProofId?: string } }
    /** Chooses lists of goods; "handed" are those chosen before. */
    'pages/comPages/checkList': { handed: GoodsListName[]; answer: GoodsListName[] }
    'pages/comPages/checkPro/proSpec': { args: { productId?: string; spec?: string }; answer: string }
    'pages/comPages/checkUnlawful/index': ChoosesActs
    'pages/comPages/checkUnlawful/search': ChoosesActs
    'pages/comPages/checkUnlawful/unlawful': ChoosesActs
    /** Drafts a letter in conversation; answers the draft that the officer takes, as HTML. */
    'pages/comPages/aimake/noticeAiMake': {
      args: {
        aiModule: LetterKind
        /** The record that the dialogs are about; if missing, they are the officer's own. */
        id?: string
        /** The dialog to go on with. */
        aiGroup?: string
      }
      answer: string
    }
    /** Asks for what a text needs and writes it; answers the text that the officer takes. */
    'pages/comPages/aimake/aiMake': {
      args: {
        aiModule: 'gp_onsite' | 'gp_proof_siterecord'
        /** The case or the record on site that the text is for. */
        id: string
        /** The dialog to go on with; the latest one, if missing. */
        aiGroup?: string
      }
      answer: string
    }
    /** Writes the text of a record on site from what the officer describes; answers the text that he takes. */
    'pages/comPages/newAi/aiMake': {
      args: {
        /** The id of the record. */
        bookId: string
        /** The `type` of the record, which says what was done on site. */
        type?: string
      }
      answer: string
    }
    /** Chooses one of the dialogs kept for a record; answers the dialog's `aiGroup`. */
    'pages/comPages/aimake/aiHistory': { args: { aiModule: AiModule; id: string }; answer: string }
    /**
     * Shows the lines that were read from a photo. The officer ticks some and has one text made of them. When he copies
     * that text, it also goes into the input for which the photo was taken.
     */
    'pages/comPages/aimake/phoneRecognition': {
      handed: { picture: File; text: string }
      events: { copied: string }
    }
    'pages/comPages/webView/viewBook': {
      args: {
        /** The number of the kind of document (`rules/documentKinds.ts`). */
        fileType: string
        id: string
        /** The title of the approval that begins when the officer applies for the document's seal. */
        signTitle?: string
        /**
         * What the signer says about the document's pictures, as the document stores it (`rules/evidenceOpinion.ts`).
         * The signature page proposes this opinion.
         */
        signContent?: string
      }
    }
    /** The decision of a fine on the spot that was written item by item. */
    'pages/comPages/webView/procedureViewBook': { args: { id: string } }
    'pages/comPages/webView/web': {
      args: {
        /**
         * The file's stored path or address. Links of a back end may bring it in quotation marks, which are taken off.
         */
        item: string
        /**
         * With any text here, the preview service gets the file's address as it is. Otherwise it gets one that the back
         * end makes.
         */
        type?: string
        /** With `type`: the mode of the preview service. */
        m?: string
      }
    }
  }
}
