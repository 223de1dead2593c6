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
 * The penalty as the older operations write it. What differs from the case record is translated here, and
 * only here, for both sides.
 */

export interface OnsiteClause {
  dataId: string
  dataLawName: string
  dataArticleNo: string
  dataArticleContent: string
  /** The whole of it. */
  dataContent: string
  /** 1 what was violated, 2 on what the penalty rests, 3 a standard of discretion. */
  dataType: number
  /** Of a standard. */
  lawLevel?: string
  circumstances?: string
  discretionContent?: string
}

export interface OnsitePenalty extends Omit<Penalty, 'lawEhaviorName' | 'discretion'> {
  /** The act in the decision's own words. */
  lawEhaviorDesc: string
  /** What the officer typed beside the clauses that he chose. */
  violateClause: string
  basisClause: string
  /** 1 at once, 3 by the date. */
  correctionPeriod: number
  /** 0: the sentence quotes what the articles say; 1: it only names them. */
  isShowDesc: number
  lawList: OnsiteClause[]
}

/** The same as it is read, with its clauses by their types. */
export type OnsitePenaltyRecord = Omit<OnsitePenalty, 'lawList'> &
  Record<'violateClauseList' | 'basisClauseList' | 'discretionList', OnsiteClause[]>

/** The penalty as the case keeps it. */
interface KeptPenalty extends Omit<OnsitePenalty, 'lawEhaviorDesc' | 'isShowDesc' | 'lawList'> {
  lawEhaviorDesc?: string
  isShowDesc: string
  lawList: DecisionClause[]
}

export const ONSITE_BY_DATE = 3

export const clauseFromOnsite = (row: OnsiteClause, type = row.dataType): DecisionClause => ({
  type,
  code: row.dataId,
  lawName: row.dataLawName,
  articleNo: row.dataArticleNo,
  splitContent: row.dataArticleContent,
  lawRegulationsFull: row.dataContent,
  ...(type === DISCRETION && standardParts(row)),
})

export function clauseToOnsite(clause: DecisionClause): OnsiteClause {
  const parts = clause.type === DISCRETION && standardParts(clause)
  return {
    dataId: clause.code,
    dataLawName: clause.lawName,
    dataArticleNo: clause.articleNo,
    dataArticleContent: (parts && Object.values(parts).join('')) || clause.splitContent,
    dataContent: clause.lawRegulationsFull,
    dataType: clause.type,
    ...parts,
  }
}

export function penaltyFromOnsite(sent: OnsitePenalty): KeptPenalty {
  const rows = sent.lawList.map((row) => clauseFromOnsite(row))
  const of = (type: number, text: string) => [
    ...handTypedClauses(type, text),
    ...rows.filter((row) => row.type === type),
  ]
  const quoted = Number(sent.isShowDesc) === 0
  const violated = of(VIOLATED, sent.violateClause)
  const basis = of(BASIS, sent.basisClause)
  const byDate = Number(sent.correctionPeriod) !== AT_ONCE
  return {
    lawEhaviorDesc: sent.lawEhaviorDesc.trim(),
    violateClause: clauseText(violated, quoted),
    basisClause: clauseText(basis, quoted),
    correctionPeriod: byDate ? BY_DATE : AT_ONCE,
    correctionPeriodDate: byDate ? sent.correctionPeriodDate : '',
    isWarning: sent.isWarning,
    fineAmount: sent.fineAmount,
    paymentType: sent.fineAmount && sent.paymentType,
    payFineBank: sent.fineAmount && sent.payFineBank,
    isShowDesc: quoted ? '1' : '0',
    lawList: [...violated, ...basis, ...of(DISCRETION, '')],
  }
}

export function penaltyToOnsite(kept: KeptPenalty): OnsitePenaltyRecord {
  const chosen = (type: number) =>
    kept.lawList
      .filter((clause) => clause.type === type && (clause.code || type === DISCRETION))
      .map(clauseToOnsite)
  const typedText = (type: number) =>
    clauseText(kept.lawList.filter((clause) => clause.type === type && !clause.code))
  return {
    lawEhaviorDesc: kept.lawEhaviorDesc ?? '',
    violateClause: typedText(VIOLATED),
    basisClause: typedText(BASIS),
    correctionPeriod: Number(kept.correctionPeriod) === BY_DATE ? ONSITE_BY_DATE : AT_ONCE,
    correctionPeriodDate: isoDay(kept.correctionPeriodDate),
    isWarning: kept.isWarning,
    fineAmount: kept.fineAmount,
    paymentType: kept.paymentType,
    payFineBank: kept.payFineBank,
    isShowDesc: kept.isShowDesc === '1' ? 0 : 1,
    violateClauseList: chosen(VIOLATED),
    basisClauseList: chosen(BASIS),
    discretionList: chosen(DISCRETION),
  }
}
