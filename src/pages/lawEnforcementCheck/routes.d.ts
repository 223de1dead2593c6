import type { InspType } from '@/api/inspection/items'
import type { CorrectionNotice } from '@/api/inspection/notices'
import type { Photo } from '@/components/photo/photoPage'

/** The arguments of the pages on which the officer goes through the items of an inspection. */
interface LiveCheckArgs {
  /** "10": the page only shows the inspection and changes nothing. */
  isAdd?: string
}

/** Where a page takes no id of an inspection, it works on the current one, `currentCheck()`. */
declare module '@/stack' {
  interface Pages {
    'pages/lawEnforcementCheck/index': { args: { navTitle?: string } }
    'pages/lawEnforcementCheck/checkRecord': {
      args: {
        /** Missing for a new inspection. */
        id?: string
        navTitle?: string
        /** "true": the record is the only step that the page shows, and can only be read. No page here sends this. */
        taskFlow?: string
        /** "true": the inspection begins from a licence record, whose product is added to the products to check. */
        isLicense?: string
      }
    }
    'pages/lawEnforcementCheck/checkNo/checkNo': {
      args: {
        /** "true": the inspection begins from a licence record, whose product is added to the products to check. */
        isLicense?: string
      }
    }
    'pages/lawEnforcementCheck/summaryPro/index': { args: { checklistId: string } }
    'pages/lawEnforcementCheck/workTask/workTask': {
      args: {
        navTitle?: string
        /** "2": the page binds a fine on the spot to a task. Otherwise it binds an inspection. */
        from?: string
        /** The inspection to bind, with its present task: JSON text in which each "%" is written as "%25". */
        checkBill?: string
        /** The id of the fine on the spot. */
        id?: string
        /** The work plan to which the fine on the spot is bound now. */
        sumWorkPlanId?: string
      }
    }
    'pages/lawEnforcementCheck/checkProject/checkProject': {
      args: {
        /**
         * Whether the page offers items for the party or for products. If missing, it offers both and is a step of the
         * inspection, with a button for the next step.
         */
        inspType?: InspType
        /** The code of the product's law type. Only items of this law type are offered. */
        productType?: string
      }
    }
    'pages/lawEnforcementCheck/checkProject/checkProjectItem': {
      args: {
        /** The id of the class whose items are offered. */
        classifyId: string
        /**
         * Which items are ticked when the page opens: "0" none and "2" all, because the officer has ticked the whole
         * class and not saved that yet; "1" those that are stored as chosen.
         */
        isChoose: string
        title: string
        lawTypeCode: string
        inspType?: InspType
      }
      /** The number of chosen items, once they are saved. */
      answer: number
    }
    'pages/lawEnforcementCheck/checkRecord/checkRecord': {
      args: {
        /** "A1", the record of the inspection, "A2", a correction notice, or the code of a regional form. */
        documentType?: string
        filename?: string
        /** "true": the record has a form of the region's own. */
        isRegional?: string
        /** The id of a stored correction notice. For a document that a task lists, the id of its inspection. */
        infoId?: string
        /** For a document that a task lists: the name of the template from which the back end makes it. */
        template?: string
        /** The id of a fine on the spot, if a task lists its decision. */
        gpOnsitePunishId?: string
        navTitle?: string
        /** "true": the document is only shown, and can't be signed. */
        taskFlow?: string
      }
      /** A correction notice that is new or has changes, and isn't stored yet. */
      handed: CorrectionNotice
    }
    'pages/lawEnforcementCheck/checkRecord/animalCheckRecordList': {
      args: {
        /** "true": the records are only shown, and can't be signed. */
        taskFlow?: string
      }
    }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorList': {
      args: {
        /** "true": the notices are only shown, and can't be changed. */
        taskFlow?: string
      }
    }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorCheck': {
      args: {
        /** "true": the inspection has no notices yet. */
        isNew?: string
      }
    }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorModify': {
      args: {
        /** The id of the stored notice that is shown first. */
        noticeId?: string
      }
      /** New notices, which aren't stored yet. Without them the page changes the stored notices of the inspection. */
      handed: CorrectionNotice[]
      /** The notices are saved. */
      answer: true
    }
    'pages/lawEnforcementCheck/liveCheck/liveCheck': { args: LiveCheckArgs & { navTitle?: string } }
    'pages/lawEnforcementCheck/liveCheck/liveMainCheck': {
      args: LiveCheckArgs & {
        /** The id of the item that is shown first. */
        itemId?: string
      }
    }
    'pages/lawEnforcementCheck/liveCheck/liveMainDirectory': {
      args: LiveCheckArgs
      /** The id of the item that the officer wants to check next. */
      answer: string
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductCheck': {
      args: LiveCheckArgs & { productId: string }
      events: {
        /** The officer wants to add another product. */
        another: void
      }
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductCheckDirectory': {
      args: LiveCheckArgs & {
        productId: string
        /** The code of the product's law type. */
        productType?: string
      }
      /** The id of the item that the officer wants to see. */
      answer: string
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductDirectory': {
      args: LiveCheckArgs
      /** The id of the product to check. An empty text: the officer wants to add another product. */
      answer: string
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductCat': {
      args: {
        /** "true": the officer begins an investigation from what the inspection found. */
        isCheckRecord?: string
        /** "true": lists all law types that a product can belong to, not only those of the chosen items. */
        listsAll?: string
      }
    }
    'pages/lawEnforcementCheck/liveCheck/animalManual': {
      /** The law type to which the product belongs. */
      args: { lawTypeId: string; lawTypeCode: string }
      /** The id that the product has in the inspection. */
      answer: string
    }
    /** The page shows the photos that the phone keeps under the key `photoPage`. */
    'pages/lawEnforcementCheck/liveCheck/photoMax': {
      args: {
        /** "10": the photos are only shown, and can't be deleted. */
        isAdd?: string
      }
      /** The form of the photos is open. It is missing after a restart of the app, which opens the viewer alone. */
      handed: true
      /** The officer has deleted a photo. The event brings the remaining ones. */
      events: { deleted: Photo[] }
    }
  }
}
