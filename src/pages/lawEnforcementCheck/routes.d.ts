import type { InspType } from '@/api/inspection/items'
import type { CorrectionNotice } from '@/api/inspection/notices'
import type { Photo } from '@/components/photo/photoPage'

interface Mode {
  /** 10: a finished check is shown and nothing changed. */
  isAdd?: string
}

/** Unless they are told which one, they work on the inspection in hand. */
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
        /** "2": a case of the simple procedure is bound, and not an inspection. */
        from?: string
        /** The inspection to bind, with its present task: JSON text that is encoded once more for the address. */
        checkBill?: string
        /** That case's. */
        id?: string
        /** The plan to which that case is bound. */
        sumWorkPlanId?: string
      }
    }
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
    /** A document of the inspection; without a type it is the inspection's record. */
    'pages/lawEnforcementCheck/checkRecord/checkRecord': {
      args: {
        documentType?: string
        filename?: string
        /** "true": one of the forms that a region has for its records. */
        isRegional?: string
        /** Of a stored correction notice, or of the inspection whose document a task lists. */
        infoId?: string
        /** What a task's list says that the document is made from. */
        template?: string
        /** A fine on the spot whose decision a task lists. */
        gpOnsitePunishId?: string
        navTitle?: string
        /** "true": to look at only. */
        taskFlow?: string
      }
      /** A correction notice as it stands in its form. */
      handed: CorrectionNotice
    }
    'pages/lawEnforcementCheck/checkRecord/animalCheckRecordList': { args: { taskFlow?: string } }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorList': { args: { taskFlow?: string } }
    /** Answers true when the first notices were made and saved. */
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorCheck': {
      args: {
        /** "true": there are no notices yet. */
        isNew?: string
      }
      answer: true
    }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorModify': {
      args: {
        /** The notice to begin with, from 0. */
        current?: string
        /** Of new ones: "true" while the inspection has no others, "false" beside them. */
        isNew?: string
      }
      /** New ones, which aren't stored yet; without them those of the inspection are changed. */
      handed: CorrectionNotice[]
      answer: true
    }
    'pages/lawEnforcementCheck/liveCheck/liveCheck': { args: Mode & { navTitle?: string } }
    'pages/lawEnforcementCheck/liveCheck/liveMainCheck': {
      args: Mode & {
        /** The item to begin with. */
        itemId?: string
      }
    }
    'pages/lawEnforcementCheck/liveCheck/liveMainDirectory': {
      args: Mode
      /** The item to go to. */
      answer: string
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductCheck': {
      args: Mode & { productId: string }
      events: {
        /** Another product is to be added. */
        another: void
      }
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductCheckDirectory': {
      args: Mode & { productId: string; productType?: string }
      answer: string
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductDirectory': {
      args: Mode
      /** The product to check; an empty text asks for another one. */
      answer: string
    }
    'pages/lawEnforcementCheck/liveCheck/liveProductCat': {
      args: {
        /** "true": an investigation is begun from what was found. */
        isCheckRecord?: string
      }
    }
    'pages/lawEnforcementCheck/liveCheck/animalManual': {
      args: { lawTypeId: string; lawTypeCode: string }
      /** The product's id in the inspection. */
      answer: string
    }
    /** Shows what stands under `photoPage`. */
    'pages/lawEnforcementCheck/liveCheck/photoMax': {
      args: {
        /** Who owns the pictures. */
        isRequest?: string
        /** 10: to look at only. */
        isAdd?: string
      }
      /** A picture was deleted; these are left. */
      events: { deleted: Photo[] }
    }
  }
}
