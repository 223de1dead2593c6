import type { Photo } from '@/components/photo/photoPage'

interface Mode {
  /** 10: a finished check is shown and nothing changed. */
  isAdd?: string
}

/** All of them show the inspection in hand. */
declare module '@/stack' {
  interface Pages {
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
