/** The clauses that a fine on the spot rests on, as both of its forms choose, cite and store them. */

/** The kinds of clause: what was violated, on what the penalty rests, the standard of discretion. */
export const [VIOLATED, BASIS, DISCRETION] = [1, 2, 3]

/** The ways to pay a fine. */
export const [ON_THE_SPOT, BY_BANK] = [1, 2]

export interface Clause {
  /** Of the article in the law library; empty for what was typed. */
  code: string
  lawName: string
  articleNo: string
  splitContent: string
  /** The clause as the officer reads and edits it. */
  lawRegulationsFull: string
}

export interface DecisionClause extends Clause {
  type: number
  /** A standard of discretion in its parts. */
  lawLevel?: string
  circumstances?: string
  discretionContent?: string
}

/** A law's name as texts quote it; both forms are on record. */
const titled = (name: string) => (!name || /^《|》$/.test(name) ? name : `《${name}》`)

/** How a clause is called, without what it says. */
export const clauseLabel = ({ lawName, articleNo }: Pick<Clause, 'lawName' | 'articleNo'>) =>
  (titled(lawName) + articleNo).trim()

/** An article of the law library as a clause of a decision. */
export function clauseFromArticle({
  code,
  lawName,
  articleNo = '',
  splitContent = '',
}: Pick<Clause, 'code' | 'lawName'> & Partial<Clause>): Clause {
  const article = { lawName: titled(lawName), articleNo: articleNo ?? '', splitContent: splitContent ?? '' }
  return { code, ...article, lawRegulationsFull: clauseLabel(article) + article.splitContent }
}

/** What the officer typed is a clause without a code; nothing typed is none. */
export const handTypedClauses = (type: number, text: string): DecisionClause[] =>
  text.trim()
    ? [{ type, code: '', lawName: '', articleNo: '', splitContent: '', lawRegulationsFull: text.trim() }]
    : []

/** The clauses that the back end stores, of one kind; what is missing in them is empty. */
export const storedClauses = (type: number, rows: Partial<Clause>[]): DecisionClause[] =>
  rows.map(({ code, lawName, articleNo, splitContent, lawRegulationsFull }) => ({
    type,
    code: code ?? '',
    lawName: lawName ?? '',
    articleNo: articleNo ?? '',
    splitContent: splitContent ?? '',
    lawRegulationsFull: lawRegulationsFull || (splitContent ?? ''),
  }))

/** A level of discretion that an act's standards know. Its parts have names of their own in some answers. */
export interface DiscretionStandard {
  lawDiscretionDataId?: string
  /** Of the standards: who issued them. */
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

/** A standard as a clause; also one that is stored, which has a clause's names beside or instead of its own. */
export function clauseFromStandard(standard: DiscretionStandard & Partial<Clause>): DecisionClause {
  const parts = standardParts(standard)
  return {
    type: DISCRETION,
    code: standard.lawDiscretionDataId || standard.code || '',
    lawName: standard.lawDiscretionDataName || standard.lawName || '',
    articleNo: standard.lawDiscretionDataNo || standard.articleNo || '',
    splitContent: standard.lawDiscretionDataContent || standard.splitContent || Object.values(parts).join(''),
    lawRegulationsFull: standard.lawDiscretionDataFull || standard.lawRegulationsFull || '',
    ...parts,
  }
}

/** As a clause is sent: one of the library names its law as texts quote it. */
export const clauseToSend = (clause: DecisionClause): Clause & { type: number } => ({
  type: clause.type,
  code: clause.code,
  lawName: clause.code ? titled(clause.lawName) : clause.lawName,
  articleNo: clause.articleNo,
  splitContent: clause.splitContent,
  lawRegulationsFull: clause.lawRegulationsFull,
})

const wordsIn = (text: string) => text.replace(/[\s《》“”：:]/g, '')

/** Back ends write an article out with and without its law, each with marks of its own. */
function isAsInLibrary({ splitContent, lawRegulationsFull, ...clause }: Clause) {
  const article = clauseLabel(clause)
  return [article + splitContent, splitContent, article].some(
    (text) => wordsIn(text) === wordsIn(lawRegulationsFull),
  )
}

/** Clauses as the sentence names them; `quoted` adds what the articles say. */
export const clauseText = (clauses: Clause[], quoted = false) =>
  clauses
    .map((clause) => {
      const { code, splitContent, lawRegulationsFull } = clause
      const article = clauseLabel(clause)
      // What the officer has changed stands as he wrote it.
      if (!code || !article || !isAsInLibrary(clause)) return lawRegulationsFull.trim()
      return quoted && splitContent ? `${article}:“${splitContent}”` : article
    })
    .filter(Boolean)
    .join('、')

/** Standards of discretion stand in the sentence in full. */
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
    violated: storedClauses(VIOLATED, record.violateClauseList),
    basis: storedClauses(BASIS, record.basisClauseList),
    standards,
    discretion: discretionText(standards),
  }
}
