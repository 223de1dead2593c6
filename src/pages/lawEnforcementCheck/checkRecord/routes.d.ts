import type { CorrectionNotice } from '@/api/inspection/notices'

/** All of them belong to the inspection in hand. */
declare module '@/stack' {
  interface Pages {
    /** A document of the inspection; without a type it is the inspection's record. */
    'pages/lawEnforcementCheck/checkRecord/checkRecord': {
      args: {
        documentType?: string
        filename?: string
        /** Of a stored correction notice. */
        infoId?: string
        /** "true": to look at only. */
        taskFlow?: string
      }
      /** A correction notice as it stands in its form. */
      handed: CorrectionNotice
    }
    'pages/lawEnforcementCheck/checkRecord/animalCheckRecordList': { args: { taskFlow?: string } }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorList': { args: { taskFlow?: string } }
    /** Answers true when notices were made and saved. */
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorCheck': { answer: true }
    'pages/lawEnforcementCheck/checkRecord/illegalBehaviorModify': {
      args: {
        /** The notice to begin with, from 0. */
        current?: string
      }
      /** New ones, which aren't stored yet; without them those of the inspection are changed. */
      handed: CorrectionNotice[]
      answer: true
    }
  }
}
