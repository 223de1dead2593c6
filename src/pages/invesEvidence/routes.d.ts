import type { Goods } from '@/api/case/goodsList'
import type { CaseChange } from '@/api/case/investigation'
import type { ProductRecord } from '@/components/choose/products'

/** The form of a document. */
interface Form {
  args: {
    /** Missing for a new document. */
    id?: string
  }
}
/** The form of a document that comes in two types. */
interface TypedForm {
  args: Form['args'] & {
    /**
     * The type of a new document. In the record of an inspection and in photo evidence: 1 inspection, 2 survey. In the
     * record of a sealing and in the decision about it: 1 sealing, 2 seizure.
     */
    type?: string
  }
}
/** A further page of a stored document. */
interface OfDocument {
  args: { id: string }
}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/index': {
      args: {
        /** Set to list only the cases that came from this inspection. */
        checklistId?: string
      }
      /** The first values of a new case, from an inspection or a licence. Its form opens at once. */
      handed: CaseChange
    }
    'pages/invesEvidence/add': {
      args: {
        id: string
        /** "1" right after the case was begun. */
        isAdd?: string
      }
    }
    'pages/invesEvidence/basicInfo/index': { args: { id: string } }
    'pages/invesEvidence/askRecord/recordInfo': Form
    'pages/invesEvidence/askRecord/askQuestion': OfDocument
    'pages/invesEvidence/checkRecord/infoRecord': TypedForm
    'pages/invesEvidence/checkRecord/detail': OfDocument
    /** Answers the text of the chosen template. */
    'pages/invesEvidence/checkRecord/tempList': { answer: string }
    'pages/invesEvidence/deliveryProof/addEdit': Form
    'pages/invesEvidence/electronicRecord/edit': Form
    'pages/invesEvidence/electronicRecord/writeRecord': OfDocument
    'pages/invesEvidence/evidenceFirstkept/addEdit': Form
    'pages/invesEvidence/goodsList/edit': {
      args: Form['args'] & {
        /** "1" if other documents name the list, so that it can't be changed. */
        isExistsRel?: string
        /** The id of the list that a new one copies. */
        copyOf?: string
      }
    }
    'pages/invesEvidence/goodsList/addManual': {
      args: {
        /** "1" if the row is only shown. */
        fixed?: string
      }
      /** Missing for a new row. */
      handed: Goods
      answer: Goods
    }
    'pages/invesEvidence/imgEvid/evidForm': {
      args: Form['args'] & {
        /**
         * For a new item: the name of its type of evidence, the type's place on the sheet, and the item's within the
         * type.
         */
        classifyName?: string
        classifyOrderNo?: string
        orderNo?: string
        /** The kind of the item, as numbered in `rules/evidenceKinds.ts`. */
        type?: string
        /** Set if the officer has just saved another item and goes on with this one. */
        next?: string
      }
    }
    'pages/invesEvidence/imgEvid/addType': {
      args: {
        /** The type's name; missing or empty for a new type. */
        classifyName?: string
        classifyOrderNo: string
      }
    }
    'pages/invesEvidence/photoEvidence/evidence': TypedForm
    'pages/invesEvidence/proconfirmNotice/addEdit': Form
    'pages/invesEvidence/samplingForensics/addEdit': Form
    'pages/invesEvidence/samplingForensics/proList': {
      args: {
        /**
         * The record that the products belong to: 1 a sampling voucher, 2 a confirmation notice, 3 a preservation
         * notice, 4 a sealing decision, 5 the case. With 6, the officer chooses one of the case's products.
         */
        pagetype: string
        /** The id of the document; missing for the products of the case itself. */
        bookId?: string
      }
      answer: Partial<ProductRecord>
    }
    'pages/invesEvidence/sceneRecord/infoRecord': TypedForm
    'pages/invesEvidence/sceneRecord/detail': OfDocument
    /** Answers the text of the chosen template. */
    'pages/invesEvidence/sceneRecord/tempList': { answer: string }
    'pages/invesEvidence/sealProofDecide/index': TypedForm
    'pages/invesEvidence/signature/index': {
      args: {
        /**
         * The number of the kind of document (`rules/documentKinds.ts`), or `DECISION_FILE_TYPE` for a fine on the
         * spot.
         */
        fileType: string
        id: string
        /**
         * Who signs: his place among the signers of this kind of document, counted from 1. The party is usually the
         * first.
         */
        type?: string
        /** The end time that the signer was shown in the document. */
        endTime?: string
        /** The `updateTime` of the document as the signer was shown it. */
        updateTime?: string
        /** An earlier opinion about the document's pictures. It stays unless the signer gives another one. */
        signContent?: string
        /**
         * "1" if the party has already given this opinion with its signature, so that a witness isn't asked for one.
         */
        partySaid?: string
      }
      /** The text of the decision of a fine on the spot as the party was shown it. */
      handed: string
    }
  }
}
