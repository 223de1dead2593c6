/** The clauses on which a fine on the spot rests. Its newer and its older form choose, cite and store them alike. */

/** The types of clauses: what was violated, on what the penalty rests, and the standard of discretion. */
export const VIOLATED = 1
export const BASIS = 2
export const DISCRETION = 3

/** The ways to pay a fine, as `paymentType` stores them. */
export const PAID_ON_THE_SPOT = 1
export const BY_BANK = 2

export interface Clause {
  /**
   * The code of the article in the law library, or the id of the standard of discretion, which may be missing. Empty
   * for a clause that the officer typed.
   */
  code: string
  lawName: string
  articleNo: string
  /** The text of the article, or of the standard of discretion. */
  splitContent: string
  /** The clause as the officer reads and edits it. */
  lawRegulationsFull: string
}

export interface DecisionClause extends Clause {
  /** `VIOLATED`, `BASIS` or `DISCRETION`. */
  type: number
  /** This field and the next two are the parts of a standard of discretion. */
  lawLevel?: string
  circumstances?: string
  discretionContent?: string
}

/**
 * A law's name between the marks in which texts quote it. Some stored names have them already, a few only at one end,
 * as 《种子法》实施办法 does.
 */
function withTitleMarks(name: string) {
  const hasMarks = name.startsWith('《') || name.endsWith('》')
  return !name || hasMarks ? name : `《${name}》`
}

/** Names a clause by its law and article, "《甲法》第一条", without its text. */
export const clauseLabel = ({ lawName, articleNo }: Pick<Clause, 'lawName' | 'articleNo'>) =>
  (withTitleMarks(lawName) + articleNo).trim()

export function clauseFromArticle({
  code,
  lawName,
  articleNo,
  splitContent,
}: Pick<Clause, 'code' | 'lawName'> & Partial<Clause>): Clause {
  const article = {
    lawName: withTitleMarks(lawName),
    articleNo: articleNo ?? '',
    splitContent: splitContent ?? '',
  }
  return {
    code,
    lawName: article.lawName,
    articleNo: article.articleNo,
    splitContent: article.splitContent,
    lawRegulationsFull: clauseLabel(article) + article.splitContent,
  }
}

/** A list with the text that an officer typed as its only clause; empty if he typed nothing. */
export function handTypedClauses(type: number, text: string): DecisionClause[] {
  const typed = text.trim()
  if (!typed) return []
  return [{ type, code: '', lawName: '', articleNo: '', splitContent: '', lawRegulationsFull: typed }]
}

/**
 * Clauses that a back end has answered, with their type, and with an empty text for each missing field. The text
 * of the article takes the place of a missing full text.
 */
export const clausesFromAnswer = (type: number, rows: Partial<Clause>[]): DecisionClause[] =>
  rows.map(({ code, lawName, articleNo, splitContent, lawRegulationsFull }) => ({
    type,
    code: code ?? '',
    lawName: lawName ?? '',
    articleNo: articleNo ?? '',
    splitContent: splitContent ?? '',
    lawRegulationsFull: lawRegulationsFull || (splitContent ?? ''),
  }))

/**
 * A standard of discretion: how heavy the penalty for an act is under certain circumstances. Some answers use the names
 * with `lawDiscretionData…`, others the names of a clause.
 */
export interface DiscretionStandard {
  lawDiscretionDataId?: string
  /** The name of the document that contains the standard, in place of a law's name. */
  lawDiscretionDataName?: string
  lawDiscretionDataNo?: string
  lawDiscretionDataContent?: string
  lawDiscretionDataFull?: string
  lawName?: string
  articleNo?: string
  lawLevel?: string
  circumstances?: string
  discretionContent?: string
}

export const standardParts = ({ lawLevel, circumstances, discretionContent }: DiscretionStandard) => ({
  lawLevel: lawLevel ?? '',
  circumstances: circumstances ?? '',
  discretionContent: discretionContent ?? '',
})

/** A standard of discretion as a clause, whichever names its fields have. */
export function clauseFromStandard(standard: DiscretionStandard & Partial<Clause>): DecisionClause {
  const parts = standardParts(standard)
  const textOfParts = parts.lawLevel + parts.circumstances + parts.discretionContent
  return {
    type: DISCRETION,
    code: standard.lawDiscretionDataId || standard.code || '',
    lawName: standard.lawDiscretionDataName || standard.lawName || '',
    articleNo: standard.lawDiscretionDataNo || standard.articleNo || '',
    splitContent: standard.lawDiscretionDataContent || standard.splitContent || textOfParts,
    lawRegulationsFull: standard.lawDiscretionDataFull || standard.lawRegulationsFull || '',
    ...parts,
  }
}

/** The contract wants marks around a law's name only if there is a code. */
export const clauseToSend = (clause: DecisionClause): Clause & { type: number } => ({
  type: clause.type,
  code: clause.code,
  lawName: clause.code ? withTitleMarks(clause.lawName) : clause.lawName,
  articleNo: clause.articleNo,
  splitContent: clause.splitContent,
  lawRegulationsFull: clause.lawRegulationsFull,
})

const withoutMarks = (text: string) => text.replace(/[\s《》“”：:]/g, '')

/**
 * Whether the officer left a clause as the law library has it. Back ends differ in what they store as the full text of
 * such a clause: law and article with the text of the article, only this text, or only law and article. They also
 * differ in the marks.
 */
function isAsInLibrary(clause: Clause) {
  const label = clauseLabel(clause)
  const libraryTexts = [label + clause.splitContent, clause.splitContent, label]
  const text = withoutMarks(clause.lawRegulationsFull)
  return libraryTexts.some((libraryText) => withoutMarks(libraryText) === text)
}

function citation(clause: Clause, quoted: boolean) {
  const label = clauseLabel(clause)
  // A clause that the officer typed or changed stands as he wrote it.
  if (!clause.code || !label || !isAsInLibrary(clause)) return clause.lawRegulationsFull.trim()
  return quoted && clause.splitContent ? `${label}:“${clause.splitContent}”` : label
}

/** Clauses as the sentence of a decision cites them; `quoted` adds the text of the articles. */
export const clauseText = (clauses: Clause[], quoted = false) =>
  clauses
    .map((clause) => citation(clause, quoted))
    .filter(Boolean)
    .join('、')

/** Standards of discretion as the sentence of a decision cites them: always with their full text. */
export const discretionText = (standards: Pick<Clause, 'lawRegulationsFull'>[]) =>
  standards
    .map(({ lawRegulationsFull }) => lawRegulationsFull.trim())
    .filter(Boolean)
    .join('、')

export interface StoredClauses {
  violateClauseList: Partial<Clause>[]
  basisClauseList: Partial<Clause>[]
  discretionList: (DiscretionStandard & Partial<Clause>)[]
}

/** A stored decision with its clauses as its screens and its paper use them. */
export function withClauses<R extends StoredClauses>(record: R) {
  const standards = record.discretionList.map(clauseFromStandard)
  return {
    ...record,
    violated: clausesFromAnswer(VIOLATED, record.violateClauseList),
    basis: clausesFromAnswer(BASIS, record.basisClauseList),
    standards,
    discretion: discretionText(standards),
  }
}
