import { pronoun } from './checkObject'
import { BY_BANK, ON_THE_SPOT } from './penaltyClauses'
import { box, gap, shortGap, type Sentence } from './sentence'

/** When the act is to be put right. */
export const [AT_ONCE, BY_DATE] = [1, 2]

/** What is decided by a fine on the spot. */
export interface Penalty {
  lawEhaviorName: string
  /** The same in this decision's own words. */
  lawEhaviorDesc?: string
  violateClause: string
  basisClause: string
  /** The standard of discretion, behind the basis. */
  discretion: string
  /** 1 at once, 2 by the date. */
  correctionPeriod: number
  correctionPeriodDate: string
  isWarning: number
  /** In yuan; empty without a fine. */
  fineAmount: string
  /** 1 on the spot, 2 within 15 days through `payFineBank`. */
  paymentType: number | string
  payFineBank: string
}

/** Where the party can fight it. */
export interface Remedies {
  reconsiderDeadlineDays: string
  reconsiderationUnitOne: string
  litigationUnit: string
}

const BY_BANK_WITHIN = '即日起15日内，通过'
/** How a fine is paid, for the screens and the unit's printed forms too. */
export const paymentWords = {
  how: '罚款按照下列方式缴纳：',
  onTheSpot: '当场缴纳',
  byBank: BY_BANK_WITHIN,
  fine: '缴纳罚款。',
  late: '逾期不缴纳的，根据《中华人民共和国行政处罚法》第七十二条的规定，本机关将每日按罚款数额的百分之三加处罚款，并且依法申请人民法院强制执行；',
  /** What an officer ticks in the two forms, and what the month's report says: it has to agree with the sentence. */
  chosen: `${BY_BANK_WITHIN}指定渠道缴纳：`,
  chosenBefore: `${BY_BANK_WITHIN}以下方式缴纳罚款：`,
  reported: '通过银行缴纳罚款',
}

/** "2026-05-03", "2026-5-3" and "2026年5月3日", as papers write it. */
export function dayText(date: string | undefined) {
  const [, year, month, day] = /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(date ?? '') ?? []
  return year ? `${year}年${Number(month)}月${Number(day)}日` : ''
}

/** The same with two digits each, as the date of a decision is kept. */
export function paddedDayText(date: string) {
  const [, year, month, day] = /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(date) ?? []
  return year ? `${year}年${month.padStart(2, '0')}月${day.padStart(2, '0')}日` : ''
}

/** The same as fields for a date take it. */
export const isoDay = (date: string) =>
  paddedDayText(date)
    .replace(/[年月]/g, '-')
    .replace('日', '')

/** `offered`: both ways to set the time limit stand there to choose from, as do gaps that may stay empty. */
export function penaltySentence(penalty: Penalty, enterpriseNature: number, offered = false): Sentence {
  const you = pronoun(enterpriseNature)
  const { correctionPeriod, discretion } = penalty
  const atOnce = Number(correctionPeriod) !== BY_DATE
  const date = atOnce ? '' : dayText(penalty.correctionPeriodDate)
  return [
    you,
    gap('lawEhaviorName', penalty.lawEhaviorDesc || penalty.lawEhaviorName),
    '的行为，违反了',
    gap('violateClause', penalty.violateClause),
    '的规定。依据《中华人民共和国行政处罚法》第二十八条第一款、第五十一条和《农业行政处罚程序规定》第二十五条以及',
    ...(penalty.basisClause || !discretion || offered ? [gap('basisClause', penalty.basisClause)] : []),
    ...(discretion && penalty.basisClause ? ['、'] : []),
    ...(discretion || offered ? [gap('discretion', discretion)] : []),
    `的规定，现责令${you}`,
    ...(offered
      ? [
          '〔',
          box('atOnce', atOnce, '立即'),
          '/',
          box('byDate', !atOnce, `于${date || '　　年　月　日'}之前`),
          '〕',
        ]
      : atOnce
        ? [gap('correctionPeriod', '立即')]
        : ['于', gap('correctionPeriodDate', date), '之前']),
    '改正上述违法行为，并作出如下行政处罚：',
  ]
}

/**
 * What the party is to bear, a line each; whatever was decided must be printed on the unit's forms too. The
 * older form numbers a warning and a fine that stand together.
 */
export function penaltyLines(
  { isWarning, fineAmount, paymentType, payFineBank }: Penalty,
  numbered = false,
): Sentence[] {
  const warned = Number(isWarning) === 1
  const way = fineAmount && Number(paymentType)
  const no = (n: number) => (numbered && warned && fineAmount ? [`${n}.`] : [])
  return [
    ...(warned ? [[...no(1), gap('isWarning', '警告'), '；']] : []),
    ...(fineAmount ? [[...no(2), '罚款', shortGap('fineAmount', fineAmount), '元；']] : []),
    ...(way === ON_THE_SPOT ? [[paymentWords.how, gap('paymentType', paymentWords.onTheSpot), '；']] : []),
    ...(way === BY_BANK
      ? [
          [paymentWords.how + paymentWords.byBank, gap('payFineBank', payFineBank), paymentWords.fine],
          [paymentWords.late],
        ]
      : []),
  ]
}

export function remedySentence(remedies: Remedies, enterpriseNature: number): Sentence {
  return [
    `${pronoun(enterpriseNature)}如对本处罚决定不服的，应当在收到本处罚决定书之日起`,
    shortGap('reconsiderDeadlineDays', remedies.reconsiderDeadlineDays),
    '日内向',
    gap('reconsiderationUnitOne', remedies.reconsiderationUnitOne),
    '申请行政复议；对行政复议决定不服的，收到行政复议决定书之日起15日内向',
    gap('litigationUnit', courtName(remedies.litigationUnit)),
    '提起行政诉讼。',
  ]
}

/** A court by its full name, also where only its place was written. */
export const courtName = (name: string) => (!name || name.endsWith('法院') ? name : `${name}人民法院`)

/** What the officers have told the party before they decided. */
export function hearingSentence(enterpriseNature: number): Sentence {
  const you = pronoun(enterpriseNature)
  return [
    `本行政处罚决定作出前，本机关执法人员已向${you}出示执法证件，告知${you}拟作出的行政处罚内容及事实、理由、依据，并告知${you}有权进行陈述和申辩。`,
  ]
}

/**
 * What keeps a penalty from being decided; `today` is written "2026-05-03". A date that was set before may have
 * passed since.
 */
export function penaltyFault(
  penalty: Pick<
    Penalty,
    'fineAmount' | 'paymentType' | 'payFineBank' | 'correctionPeriod' | 'correctionPeriodDate'
  >,
  today: string,
  dateBefore = '',
): string | undefined {
  const { fineAmount, correctionPeriodDate: date } = penalty
  if (Number(penalty.correctionPeriod) === BY_DATE) {
    if (!dayText(date)) return '请选择改正期限'
    if (dayText(date) !== dayText(dateBefore) && paddedDayText(date) < paddedDayText(today))
      return '改正期限不能早于今天'
  }
  if (!fineAmount) return
  if (!/^(0|[1-9]\d{0,11})(\.\d{1,2})?$/.test(fineAmount) || Number(fineAmount) <= 0)
    return '请填写正确的处罚金额'
  if (Number(penalty.paymentType) === BY_BANK && !penalty.payFineBank.trim()) return '请填写如何缴纳罚款'
}
