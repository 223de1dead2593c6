import {
  BASIS,
  clauseText,
  DISCRETION,
  standardParts,
  handTypedClauses,
  VIOLATED,
  type DecisionClause,
} from './penaltyClauses'
import { AT_ONCE, BY_DATE, isoDay, type Penalty } from './penaltySentence'

/**
 * A fine on the spot has an older set of operations, which sends and answers the penalty in another form than the case
 * record stores it. This file translates between the two, for app and back end.
 */

export interface OnsiteClause {
  dataId: string
  dataLawName: string
  dataArticleNo: string
  dataArticleContent: string
  /** The whole clause: the name of its law, the number of its article and its text. */
  dataContent: string
  /** 1 what was violated, 2 on what the penalty rests, 3 a standard of discretion. */
  dataType: number
  /** This field and the next two are the parts of a standard of discretion. */
  lawLevel?: string
  circumstances?: string
  discretionContent?: string
}

export interface OnsitePenalty extends Omit<Penalty, 'lawEhaviorName' | 'discretion'> {
  /** The act in the decision's own words. */
  lawEhaviorDesc: string
  /** This text and the next are clauses that the officer typed; those that he chose stand in `lawList`. */
  violateClause: string
  basisClause: string
  /** 1 at once, 3 by the date. */
  correctionPeriod: number
  /** 0: the sentence quotes what the articles say; 1: it only names them. */
  isShowDesc: number
  lawList: OnsiteClause[]
}

/** The penalty as the older operations answer it: its clauses stand in a list for each type. */
export type OnsitePenaltyRecord = Omit<OnsitePenalty, 'lawList'> &
  Record<'violateClauseList' | 'basisClauseList' | 'discretionList', OnsiteClause[]>

/**
 * The penalty as the case record stores it: `violateClause` and `basisClause` cite all clauses, typed and chosen, and
 * `correctionPeriod` is `AT_ONCE` or `BY_DATE`.
 */
interface StoredPenalty extends Omit<OnsitePenalty, 'lawEhaviorDesc' | 'isShowDesc' | 'lawList'> {
  lawEhaviorDesc?: string
  /** "1": the sentence quotes what the articles say; "0": it only names them. The older form says it the other way. */
  isShowDesc: string
  lawList: DecisionClause[]
}

/** The older form's `correctionPeriod` for an act that is to be put right by a date. */
export const ONSITE_BY_DATE = 3

/**
 * The caller names the `type` if the clause comes from a list of one type. In `lawList`, which has all types, each
 * clause names its own.
 */
export function clauseFromOnsite(row: OnsiteClause, type = row.dataType): DecisionClause {
  const parts = type === DISCRETION ? standardParts(row) : {}
  return {
    type,
    code: row.dataId,
    lawName: row.dataLawName,
    articleNo: row.dataArticleNo,
    splitContent: row.dataArticleContent,
    lawRegulationsFull: row.dataContent,
    ...parts,
  }
}

export function clauseToOnsite(clause: DecisionClause): OnsiteClause {
  const parts = clause.type === DISCRETION ? standardParts(clause) : {}
  // The text of a standard of discretion consists of its parts. Other clauses have no parts.
  const standardText = Object.values(parts).join('')
  return {
    dataId: clause.code,
    dataLawName: clause.lawName,
    dataArticleNo: clause.articleNo,
    dataArticleContent: standardText || clause.splitContent,
    dataContent: clause.lawRegulationsFull,
    dataType: clause.type,
    ...parts,
  }
}

export function penaltyFromOnsite(sent: OnsitePenalty): StoredPenalty {
  const chosenClauses = sent.lawList.map((row) => clauseFromOnsite(row))
  const chosenOfType = (type: number) => chosenClauses.filter((clause) => clause.type === type)
  const violated = [...handTypedClauses(VIOLATED, sent.violateClause), ...chosenOfType(VIOLATED)]
  const basis = [...handTypedClauses(BASIS, sent.basisClause), ...chosenOfType(BASIS)]
  const quotesArticles = Number(sent.isShowDesc) === 0
  const byDate = Number(sent.correctionPeriod) !== AT_ONCE
  return {
    lawEhaviorDesc: sent.lawEhaviorDesc.trim(),
    violateClause: clauseText(violated, quotesArticles),
    basisClause: clauseText(basis, quotesArticles),
    correctionPeriod: byDate ? BY_DATE : AT_ONCE,
    correctionPeriodDate: byDate ? sent.correctionPeriodDate : '',
    isWarning: sent.isWarning,
    fineAmount: sent.fineAmount,
    // Without a fine both stay empty.
    paymentType: sent.fineAmount && sent.paymentType,
    payFineBank: sent.fineAmount && sent.payFineBank,
    isShowDesc: quotesArticles ? '1' : '0',
    lawList: [...violated, ...basis, ...chosenOfType(DISCRETION)],
  }
}

export function penaltyToOnsite(stored: StoredPenalty): OnsitePenaltyRecord {
  // A clause without a code was typed. Standards of discretion are always chosen, also those without a code.
  const chosen = (type: number) =>
    stored.lawList
      .filter((clause) => clause.type === type && (clause.code || type === DISCRETION))
      .map(clauseToOnsite)
  const typedText = (type: number) =>
    clauseText(stored.lawList.filter((clause) => clause.type === type && !clause.code))
  return {
    lawEhaviorDesc: stored.lawEhaviorDesc ?? '',
    violateClause: typedText(VIOLATED),
    basisClause: typedText(BASIS),
    correctionPeriod: Number(stored.correctionPeriod) === BY_DATE ? ONSITE_BY_DATE : AT_ONCE,
    correctionPeriodDate: isoDay(stored.correctionPeriodDate),
    isWarning: stored.isWarning,
    fineAmount: stored.fineAmount,
    paymentType: stored.paymentType,
    payFineBank: stored.payFineBank,
    isShowDesc: stored.isShowDesc === '1' ? 0 : 1,
    violateClauseList: chosen(VIOLATED),
    basisClauseList: chosen(BASIS),
    discretionList: chosen(DISCRETION),
  }
}
