/** The parts of the number of a case or a document. */
interface NumberParts {
  /** Short for the district. */
  area?: string
  /** Short for the office that issues the document. */
  unit?: string
  /** Short for the law type. */
  type?: string
  /** Short for the kind of document, such as 简罚. */
  word?: string
  year?: string | number
  no?: string | number
}

/** The number as papers and lists write it; empty until the document has a number of its own (`no`). */
export const documentNumberText = ({
  area = '',
  unit = '',
  type = '',
  word = '',
  year = '',
  no = '',
}: NumberParts) => (no ? `${area}${unit}（${type}）${word}〔${year}〕${no}号` : '')

const SINGLE_NUMBER = /^[1-9]\d{0,5}$/
const NUMBER_RANGE = /^[1-9]\d{0,5}-[1-9]\d{0,5}$/

/**
 * Checks the number (`no`) that the officer typed for a case or a document, or with `several` a range such as "3-5". If
 * `show` is true, it is refused with the message `showMsg`.
 */
export function noCheck(number: string | undefined | null, several = false) {
  const accepted = { show: false, showMsg: '' }
  const refused = (showMsg: string) => ({ show: true, showMsg })
  if (!number) return refused('案号不能为空')
  if (several && number.includes('-'))
    return NUMBER_RANGE.test(number) ? accepted : refused('案号必须为正整数-正整数')
  return SINGLE_NUMBER.test(number) ? accepted : refused('案号必须为正整数')
}

export interface InspectionNumberParts {
  /** Short for the district. */
  casenoFirst: string
  /** Short for the office that inspects. */
  casenoSecond: string
  /** Says that this is an inspection: 检. */
  casenoThird: string
  /** The year, without its brackets. */
  casenoFourth: string
  /** The number within the year. */
  casenoFifth: string
}

/** The whole number of an inspection as records keep it: "青农检〔2026〕1". */
export const inspectionNumber = (parts: InspectionNumberParts) =>
  `${parts.casenoFirst}${parts.casenoSecond}${parts.casenoThird}〔${parts.casenoFourth}〕${parts.casenoFifth}`

/** The number of an inspection as officers read it, with 号 at its end. */
export const inspectionNumberText = (caseno?: string) => (caseno ? caseno.replace(/号?$/, '号') : '')

export interface DecisionNumberParts {
  lawArea: string
  lawUnit: string
  /** Short for the law type. */
  lawType: string
  /** What was decided: 封, 扣 or 简罚. */
  lawBehaviour: string
  year: string
  no: string
}

export const decisionNumber = (parts: Partial<DecisionNumberParts> = {}) =>
  documentNumberText({
    area: parts.lawArea,
    unit: parts.lawUnit,
    type: parts.lawType,
    word: parts.lawBehaviour,
    year: parts.year,
    no: parts.no,
  })

export interface PreservationNumberParts {
  /** Short for the district. */
  casenoFirst: string
  /** Short for the office that issues the notice. */
  casenoSecond: string
  /** Short for the law type. */
  casenoThird: string
  /** Not shown: the number has the fixed word 先登 in its place. */
  casenoFourth: string
  /** The year. */
  casenoFifth: string
  /** The number within the year. */
  casenoSix: string
}

export const preservationNumber = (parts: Partial<PreservationNumberParts>) =>
  documentNumberText({
    area: parts.casenoFirst,
    unit: parts.casenoSecond,
    type: parts.casenoThird,
    word: '先登',
    year: parts.casenoFifth,
    no: parts.casenoSix,
  })
