import { pronoun } from './checkObject'
import { BY_BANK, PAID_ON_THE_SPOT } from './penaltyClauses'
import { box, gap, shortGap, type Sentence } from './sentence'

/** When the party has to put its illegal act right, as `correctionPeriod` stores it. */
export const AT_ONCE = 1
export const BY_DATE = 2

/** The decision of a fine on the spot. */
export interface Penalty {
  /** The illegal act as the law names it. */
  lawEhaviorName: string
  /** The illegal act in this decision's own words, if they differ. */
  lawEhaviorDesc?: string
  violateClause: string
  /** The clauses on which the penalty rests. */
  basisClause: string
  /** The standard of discretion, which the sentence names after `basisClause`. */
  discretion: string
  /** 1 at once, 2 by the date. */
  correctionPeriod: number
  correctionPeriodDate: string
  /** 1 if the party is warned. */
  isWarning: number
  /** In yuan; empty without a fine. */
  fineAmount: string
  /** 1 on the spot, 2 within 15 days through `payFineBank`. */
  paymentType: number | string
  payFineBank: string
}

/** Until when and where the party can appeal against a decision. */
export interface Remedies {
  reconsiderDeadlineDays: string
  reconsiderationUnitOne: string
  litigationUnit: string
}

const BY_BANK_WITHIN = '即日起15日内，通过'
/** The words for how a fine is paid. Sentences, forms and the monthly report share them, so that they agree. */
export const paymentWords = {
  how: '罚款按照下列方式缴纳：',
  onTheSpot: '当场缴纳',
  byBank: BY_BANK_WITHIN,
  payTheFine: '缴纳罚款。',
  ifPaidLate:
    '逾期不缴纳的，根据《中华人民共和国行政处罚法》第七十二条的规定，本机关将每日按罚款数额的百分之三加处罚款，并且依法申请人民法院强制执行；',
  /** The choice "by bank" in the newer form. */
  bankChoice: `${BY_BANK_WITHIN}指定渠道缴纳：`,
  bankChoiceInOlderForm: `${BY_BANK_WITHIN}以下方式缴纳罚款：`,
  byBankInReport: '通过银行缴纳罚款',
}

/** "2026年5月3日" for "2026-05-03", "2026-5-3" or "2026年05月03日"; empty for what is no date. */
export function dayText(date: string | undefined) {
  const [, year, month, day] = /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(date ?? '') ?? []
  return year ? `${year}年${Number(month)}月${Number(day)}日` : ''
}

/** "2026年05月03日" for the same dates. Decisions store their date like this; such texts can be compared. */
export function paddedDayText(date: string) {
  const [, year, month, day] = /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(date) ?? []
  return year ? `${year}年${month.padStart(2, '0')}月${day.padStart(2, '0')}日` : ''
}

/** "2026-05-03" for the same dates, as input fields take it. */
export const isoDay = (date: string) =>
  paddedDayText(date)
    .replace(/[年月]/g, '-')
    .replace('日', '')

/**
 * By when the act is to be put right: at once, unless a date was chosen. With `showsChoices`, both ways stand there and
 * one of them is ticked.
 */
function timeLimitParts(penalty: Penalty, showsChoices: boolean) {
  const atOnce = Number(penalty.correctionPeriod) !== BY_DATE
  const date = atOnce ? '' : dayText(penalty.correctionPeriodDate)
  if (showsChoices) {
    const byDate = `于${date || '　　年　月　日'}之前`
    return ['〔', box('atOnce', atOnce, '立即'), '/', box('byDate', !atOnce, byDate), '〕']
  }
  return atOnce ? [gap('correctionPeriod', '立即')] : ['于', gap('correctionPeriodDate', date), '之前']
}

/**
 * The sentence that says which act violated which clauses, and when it is to be put right. With `showsChoices`, as on
 * a form that is still to be filled in, it also shows gaps that may stay empty and both ways to set the time limit.
 */
export function penaltySentence(penalty: Penalty, enterpriseNature: number, showsChoices = false): Sentence {
  const you = pronoun(enterpriseNature)
  const { basisClause, discretion } = penalty
  // A standard of discretion can be the only basis.
  const showsBasis = basisClause || !discretion || showsChoices
  const showsDiscretion = discretion || showsChoices
  return [
    you,
    gap('lawEhaviorName', penalty.lawEhaviorDesc || penalty.lawEhaviorName),
    '的行为，违反了',
    gap('violateClause', penalty.violateClause),
    '的规定。依据《中华人民共和国行政处罚法》第二十八条第一款、第五十一条和《农业行政处罚程序规定》第二十五条以及',
    ...(showsBasis ? [gap('basisClause', basisClause)] : []),
    ...(basisClause && discretion ? ['、'] : []),
    ...(showsDiscretion ? [gap('discretion', discretion)] : []),
    `的规定，现责令${you}`,
    ...timeLimitParts(penalty, showsChoices),
    '改正上述违法行为，并作出如下行政处罚：',
  ]
}

/**
 * The lines that say what the party has to bear. With `numbered`, as in the older form, warning and fine have numbers
 * if there are both. What is added here must also be added to `penaltyToTick`, for the unit's printed forms.
 */
export function penaltyLines(penalty: Penalty, numbered = false): Sentence[] {
  const { fineAmount } = penalty
  const isWarned = Number(penalty.isWarning) === 1
  const number = (text: string) => (numbered && isWarned && fineAmount ? [text] : [])

  const lines: Sentence[] = []
  if (isWarned) lines.push([...number('1.'), gap('isWarning', '警告'), '；'])
  if (!fineAmount) return lines

  lines.push([...number('2.'), '罚款', shortGap('fineAmount', fineAmount), '元；'])
  const { how, onTheSpot, byBank, payTheFine, ifPaidLate } = paymentWords
  const paymentType = Number(penalty.paymentType)
  if (paymentType === PAID_ON_THE_SPOT) lines.push([how, gap('paymentType', onTheSpot), '；'])
  if (paymentType === BY_BANK) {
    lines.push([how + byBank, gap('payFineBank', penalty.payFineBank), payTheFine])
    lines.push([ifPaidLate])
  }
  return lines
}

export function remedySentence(remedies: Remedies, enterpriseNature: number): Sentence {
  return [
    `${pronoun(enterpriseNature)}如对本处罚决定不服的，应当在收到本处罚决定书之日起`,
    shortGap('reconsiderDeadlineDays', remedies.reconsiderDeadlineDays),
    '日内向',
    gap('reconsiderationUnitOne', remedies.reconsiderationUnitOne),
    '申请行政复议；对行政复议决定不服的，收到行政复议决定书之日起15日内向',
    gap('litigationUnit', fullCourtName(remedies.litigationUnit)),
    '提起行政诉讼。',
  ]
}

/** Adds 人民法院 if only the place was written. */
export const fullCourtName = (name: string) => (!name || name.endsWith('法院') ? name : `${name}人民法院`)

/** Says that the officers told the party its rights before they decided. */
export function rightsToldSentence(enterpriseNature: number): Sentence {
  const you = pronoun(enterpriseNature)
  return [
    `本行政处罚决定作出前，本机关执法人员已向${you}出示执法证件，告知${you}拟作出的行政处罚内容及事实、理由、依据，并告知${you}有权进行陈述和申辩。`,
  ]
}

/**
 * Why a penalty can't be saved like this; undefined if it can. A penalty without warning and fine is allowed. So is a
 * fine without a way to pay: the forms see to it that one is chosen. The date by which the act is to be put right may
 * lie in the past only if it is still the `storedDate`.
 */
export function penaltyFault(
  penalty: Pick<
    Penalty,
    'fineAmount' | 'paymentType' | 'payFineBank' | 'correctionPeriod' | 'correctionPeriodDate'
  >,
  today: string,
  storedDate = '',
): string | undefined {
  const { fineAmount, correctionPeriodDate: date } = penalty
  if (Number(penalty.correctionPeriod) === BY_DATE) {
    if (!dayText(date)) return '请选择改正期限'
    const isNew = dayText(date) !== dayText(storedDate)
    if (isNew && paddedDayText(date) < paddedDayText(today)) return '改正期限不能早于今天'
  }
  if (!fineAmount) return
  if (!/^(0|[1-9]\d{0,11})(\.\d{1,2})?$/.test(fineAmount) || Number(fineAmount) <= 0)
    return '请填写正确的处罚金额'
  if (Number(penalty.paymentType) === BY_BANK && !penalty.payFineBank.trim()) return '请填写如何缴纳罚款'
}
