import type { CorrectionNotice } from '@/api/inspection/notices'

/** All of them belong to the inspection in hand. */
declare module '@/stack' {
  interface Pages {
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
  }
}
