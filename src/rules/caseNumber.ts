/** The number of a case or a document, as papers and lists write it. */
export interface NumberParts {
  /** Short for the district, for the organ, and for the law type. */
  area?: string
  unit?: string
  type?: string
  /** What kind of document it is. */
  word?: string
  year?: string | number
  no?: string | number
}

export const writtenNumber = ({
  area = '',
  unit = '',
  type = '',
  word = '',
  year = '',
  no = '',
}: NumberParts) => (no ? `${area}${unit}（${type}）${word}〔${year}〕${no}号` : '')

/** The number of an inspection; its fourth part is the year. */
export const checkNumber = (parts: {
  casenoFirst: string
  casenoSecond: string
  casenoThird: string
  casenoFourth: string
  casenoFifth: string
}) =>
  `${parts.casenoFirst}${parts.casenoSecond}${parts.casenoThird}〔${parts.casenoFourth}〕${parts.casenoFifth}`

interface DecisionNumber {
  lawArea?: string
  lawUnit?: string
  lawType?: string
  lawBehaviour?: string
  year?: string
  no?: string
}

/** The number of a sealing decision. */
export const decisionNumber = ({ lawArea, lawUnit, lawType, lawBehaviour, year, no }: DecisionNumber = {}) =>
  writtenNumber({ area: lawArea, unit: lawUnit, type: lawType, word: lawBehaviour, year, no })

/** The number of a preservation notice; its fourth part is always the same word. */
export const preservationNumber = (parts: {
  casenoFirst?: string
  casenoSecond?: string
  casenoThird?: string
  casenoFifth?: string
  casenoSix?: string
}) =>
  writtenNumber({
    area: parts.casenoFirst,
    unit: parts.casenoSecond,
    type: parts.casenoThird,
    word: '先登',
    year: parts.casenoFifth,
    no: parts.casenoSix,
  })
