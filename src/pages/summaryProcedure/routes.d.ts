import type { CaseChange } from '@/api/case/investigation'
import type { DiscretionArticle } from '@/api/onsitePunish'
import type { ChoosesObjects } from '@/components/choose/objects'
import type { ChoosesOfficers } from '@/components/choose/officers'
import type { Clause, DecisionClause } from '@/rules/penaltyClauses'
import type { PenaltyStep } from './parts/step'

declare module '@/stack' {
  interface Pages {
    'pages/summaryProcedure/index': {
      args: {
        /** Only the cases that came from this inspection. */
        checklistId?: string
      }
      /** What a new case takes over from an inspection or a licence: its form opens at once. */
      handed: CaseChange
    }
    'pages/summaryProcedure/fileItem': { args: { id: string } }
    'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour': {
      args: {
        id: string
        /** 1: the decision stands already, and its penalty is changed. */
        from?: string
      }
    }
    'pages/summaryProcedure/newVersionSumPro/chooseIllegal': {
      args: { lawTypeCode?: string; title?: string }
      /** What is chosen already, typed clauses too; all of it comes back. */
      handed: Clause[]
      answer: Clause[]
    }
    'pages/summaryProcedure/newVersionSumPro/seeFile': { args: { id: string } }
    /** The same decision item by item; each item is a screen that answers whether he goes on. */
    'pages/summaryProcedure/simpleItem': { args: { id: string } }
    'pages/summaryProcedure/caseNum': PenaltyStep
    'pages/summaryProcedure/checkPerson': ChoosesOfficers
    'pages/summaryProcedure/checkObject': PenaltyStep & {
      args: {
        /** The work plan whose task names the objects that come first. */
        sumWorkPlanId?: string
      }
    } & Pick<ChoosesObjects, 'handed'>
    'pages/summaryProcedure/lawFact/lawFact': PenaltyStep
    'pages/summaryProcedure/chooseTemp': {
      args: { lawEhaviorId?: string; lawTypeCode?: string }
      answer: string
    }
    'pages/summaryProcedure/punishContent/index': PenaltyStep
    'pages/summaryProcedure/punishContent/punishSearch': {
      args: {
        lawTypeCode?: string
        /** 1 what was violated, 2 on what the penalty rests. */
        from?: string
      }
      handed: DecisionClause[]
      answer: DecisionClause[]
    }
    'pages/summaryProcedure/punishContent/punishFreeSearch': {
      handed: DecisionClause[]
      answer: DecisionClause[]
    }
    'pages/summaryProcedure/punishContent/punishChooseFreeSearch': {
      args: DiscretionArticle
      handed: DecisionClause[]
      answer: DecisionClause[]
    }
    'pages/summaryProcedure/tellItem': PenaltyStep
    'pages/summaryProcedure/punishLocation': PenaltyStep
  }
}
