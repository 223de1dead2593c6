/** The number of a case or a document, as papers and lists write it. */
interface NumberParts {
  /** Short for the district, for the organ, and for the law type. */
  area?: string
  unit?: string
  type?: string
  /** What kind of document it is. */
  word?: string
  year?: string | number
  no?: string | number
}

export const documentNumberText = ({
  area = '',
  unit = '',
  type = '',
  word = '',
  year = '',
  no = '',
}: NumberParts) => (no ? `${area}${unit}（${type}）${word}〔${year}〕${no}号` : '')

const ONE = /^[1-9]\d{0,5}$/
const SEVERAL = /^[1-9]\d{0,5}-[1-9]\d{0,5}$/

/** `show` is true when the number is refused, with the message to show; `several` allows "3-5". */
export function noCheck(number: string | undefined | null, several = false) {
  const refused = (showMsg: string) => ({ show: true, showMsg })
  if (!number) return refused('案号不能为空')
  if (several && number.includes('-'))
    return SEVERAL.test(number) ? { show: false, showMsg: '' } : refused('案号必须为正整数-正整数')
  return ONE.test(number) ? { show: false, showMsg: '' } : refused('案号必须为正整数')
}

/** The number of an inspection in its parts. */
export interface InspectionNumberParts {
  casenoFirst: string
  casenoSecond: string
  casenoThird: string
  /** The year, without its brackets. */
  casenoFourth: string
  casenoFifth: string
}

export const inspectionNumber = (parts: InspectionNumberParts) =>
  `${parts.casenoFirst}${parts.casenoSecond}${parts.casenoThird}〔${parts.casenoFourth}〕${parts.casenoFifth}`

/** As it is read; the record keeps it without its last word. */
export const inspectionNumberText = (caseno?: string) => (caseno ? caseno.replace(/号?$/, '号') : '')

/** The number of a decision in its parts. */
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

/** The number of a preservation notice in its parts: district, organ, law type, nothing, year, number. */
export interface PreservationNumberParts {
  casenoFirst: string
  casenoSecond: string
  casenoThird: string
  casenoFourth: string
  casenoFifth: string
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
