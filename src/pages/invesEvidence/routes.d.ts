import type { Goods } from '@/api/case/goodsList'
import type { CaseChange } from '@/api/case/investigation'
import type { ProductRecord } from '@/components/choose/products'

interface Form {
  args: {
    /** Missing for a new document. */
    id?: string
  }
}
/** Of a document that comes in two types. */
interface TypedForm {
  args: Form['args'] & {
    /** Of a new one: 1 inspection or sealing, 2 survey or seizure. */
    type?: string
  }
}
interface OfDocument {
  args: { id: string }
}

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/index': {
      args: {
        /** Only the cases that came from this inspection. */
        checklistId?: string
      }
      /** What a new case begins with, from an inspection or a licence: its form opens at once. */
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
    'pages/invesEvidence/checkRecord/tempList': { answer: string }
    'pages/invesEvidence/deliveryProof/addEdit': Form
    'pages/invesEvidence/electronicRecord/edit': Form
    'pages/invesEvidence/electronicRecord/writeRecord': OfDocument
    'pages/invesEvidence/evidenceFirstkept/addEdit': Form
    'pages/invesEvidence/goodsList/edit': {
      args: Form['args'] & {
        /** "1": other documents name it, so that it stays as it is. */
        isExistsRel?: string
        /** The list that a new one begins as. */
        copyOf?: string
      }
    }
    'pages/invesEvidence/goodsList/addManual': {
      args: {
        /** "1": the row is only shown. */
        fixed?: string
      }
      /** Missing for a new row. */
      handed: Goods
      answer: Goods
    }
    'pages/invesEvidence/imgEvid/evidForm': {
      args: Form['args'] & {
        /** Of a new one: its type of evidence, and both their places on the sheet. */
        classifyName?: string
        classifyOrderNo?: string
        orderNo?: string
        /** Its kind. */
        type?: string
        /** Set: the officer goes on after another one. */
        next?: string
      }
    }
    'pages/invesEvidence/imgEvid/addType': {
      args: {
        /** Missing for a new type. */
        classifyName?: string
        classifyOrderNo: string
      }
    }
    'pages/invesEvidence/photoEvidence/evidence': TypedForm
    'pages/invesEvidence/proconfirmNotice/addEdit': Form
    'pages/invesEvidence/samplingForensics/addEdit': Form
    'pages/invesEvidence/samplingForensics/proList': {
      args: {
        /** Whose products: 1 a sampling voucher, 2 a confirmation notice, 3 a preservation notice, 4 a sealing decision, 5 the case; 6 picks one of the case. */
        pagetype: string
        /** Of the document; missing where the case itself is meant. */
        bookId?: string
      }
      answer: Partial<ProductRecord>
    }
    'pages/invesEvidence/sceneRecord/infoRecord': TypedForm
    'pages/invesEvidence/sceneRecord/detail': OfDocument
    'pages/invesEvidence/sceneRecord/tempList': { answer: string }
    'pages/invesEvidence/sealProofDecide/index': TypedForm
    'pages/invesEvidence/signature/index': {
      args: {
        fileType: string
        id: string
        /** 1 the party, 2 the witness. */
        type?: string
        /** With which end time the document was shown. */
        endTime?: string
        /** As of when it was shown. */
        updateTime?: string
        /** What was said about its pictures before. */
        signContent?: string
        /** 1: the party has said that with its signature, and a witness signs beside it. */
        partySaid?: string
      }
      /** What the decision of a fine on the spot said when the party was shown it. */
      handed: string
    }
  }
}
