import type { CaseChange } from '@/api/case/investigation'
import type { ActWithStandards } from '@/api/onsitePunish'
import type { ChoosesObjects } from '@/components/choose/objects'
import type { ChoosesOfficers } from '@/components/choose/officers'
import type { Clause, DecisionClause } from '@/rules/penaltyClauses'

/** The page for one item of a decision that is written item by item. */
interface ItemPage {
  args: { id: string }
  answer: {
    /** The officer wants to go on to the next item that is still to do. */
    next: boolean
  }
}

declare module '@/stack' {
  interface Pages {
    'pages/summaryProcedure/index': {
      args: {
        /** Set to list only the cases that came from this inspection. */
        checklistId?: string
      }
      /** The first values of a new case, from an inspection or a licence. Its form opens at once. */
      handed: CaseChange
    }
    'pages/summaryProcedure/fileItem': { args: { id: string } }
    'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour': {
      args: {
        id: string
        /** "1": the paper of the decision was made already, and the officer changes its penalty. */
        from?: string
      }
    }
    /** Chooses clauses, those that were violated as well as those on which the penalty rests. */
    'pages/summaryProcedure/newVersionSumPro/chooseIllegal': {
      args: { lawTypeCode?: string; title?: string }
      /** The clauses that are chosen already. Those that the officer typed by hand are handed back with the others. */
      handed: Clause[]
      answer: Clause[]
    }
    'pages/summaryProcedure/newVersionSumPro/seeFile': { args: { id: string } }
    /**
     * The older form of a fine on the spot, a list of items. Each item opens a screen of the type `ItemPage`, or one
     * that saves the choice and answers what was chosen.
     */
    'pages/summaryProcedure/simpleItem': { args: { id: string } }
    'pages/summaryProcedure/caseNum': ItemPage
    'pages/summaryProcedure/checkPerson': ChoosesOfficers
    'pages/summaryProcedure/checkObject': ItemPage & {
      args: {
        /** The work plan to which the fine is bound. The objects of its task are offered first. */
        sumWorkPlanId?: string
      }
    } & Pick<ChoosesObjects, 'handed'>
    'pages/summaryProcedure/lawFact/lawFact': ItemPage
    'pages/summaryProcedure/chooseTemp': {
      args: { lawEhaviorId?: string; lawTypeCode?: string }
      /** The text of the chosen template. */
      answer: string
    }
    'pages/summaryProcedure/punishContent/index': ItemPage
    'pages/summaryProcedure/punishContent/punishSearch': {
      args: {
        lawTypeCode?: string
        /** The type of the clauses to choose: "1" those that were violated, "2" those on which the penalty rests. */
        from?: string
      }
      handed: DecisionClause[]
      answer: DecisionClause[]
    }
    /** Finds an act. `punishChooseFreeSearch` then offers the standards of discretion for it. */
    'pages/summaryProcedure/punishContent/punishFreeSearch': {
      handed: DecisionClause[]
      answer: DecisionClause[]
    }
    'pages/summaryProcedure/punishContent/punishChooseFreeSearch': {
      /** The act whose standards of discretion are offered. */
      args: ActWithStandards
      handed: DecisionClause[]
      answer: DecisionClause[]
    }
    'pages/summaryProcedure/tellItem': ItemPage
    'pages/summaryProcedure/punishLocation': ItemPage
  }
}
