import { describe, expect, it } from 'vitest'
import { BY_BANK, PAID_ON_THE_SPOT } from './penaltyClauses'
import {
  AT_ONCE,
  BY_DATE,
  paymentWords,
  penaltyFault,
  penaltyLines,
  penaltySentence,
  type Penalty,
} from './penaltySentence'
import { partsOf, type Sentence } from './sentence'

const read = (sentence: Sentence) =>
  partsOf(sentence)
    .map((part) => part.text)
    .join('')

/** A warning, for an act that is to be put right at once. */
const penalty: Penalty = {
  lawEhaviorName: '未建台账',
  violateClause: '甲法第一条',
  basisClause: '甲法第二条',
  discretion: '',
  correctionPeriod: AT_ONCE,
  correctionPeriodDate: '',
  isWarning: 1,
  fineAmount: '',
  paymentType: '',
  payFineBank: '',
}
const fined = { ...penalty, isWarning: 0, fineAmount: '10.05' }
const today = '2026-05-03'
const byDate = { correctionPeriod: BY_DATE, correctionPeriodDate: '2026-5-3' }

describe('a decision', () => {
  it.each<[title: string, change: Partial<Penalty>, enterpriseNature: number, says: string[]]>([
    ['a person, at once', {}, 1, ['你未建台账的行为', '以及甲法第二条的规定，现责令你立即改正']],
    ['a unit, by a date', byDate, 2, ['你单位未建台账', '现责令你单位于2026年5月3日之前改正']],
    ['a level of discretion', { discretion: '从轻' }, 1, ['以及甲法第二条、从轻的规定']],
    ['a level without a basis', { basisClause: '', discretion: '从轻' }, 1, ['以及从轻的规定']],
  ])('orders the party to put its act right: %s', (_, change, nature, says) => {
    const text = read(penaltySentence({ ...penalty, ...change }, nature))
    for (const part of says) expect(text).toContain(part)
  })

  it.each<[string, Penalty, string]>([
    ['a warning', penalty, '警告；'],
    ['nothing', { ...penalty, isWarning: 0 }, ''],
    [
      'a fine on the spot',
      { ...fined, paymentType: PAID_ON_THE_SPOT },
      '罚款10.05元；罚款按照下列方式缴纳：当场缴纳；',
    ],
    [
      'a fine by bank',
      { ...fined, paymentType: BY_BANK, payFineBank: '农商行' },
      '罚款10.05元；罚款按照下列方式缴纳：即日起15日内，通过农商行缴纳罚款。' + paymentWords.ifPaidLate,
    ],
  ])('names the penalty: %s', (_, decidedPenalty, says) => {
    expect(penaltyLines(decidedPenalty).map(read).join('')).toBe(says)
  })
})

it.each<[Partial<Penalty>, string | undefined]>([
  [{ fineAmount: '0' }, '请填写正确的处罚金额'],
  [{ fineAmount: '0.00' }, '请填写正确的处罚金额'],
  [{ fineAmount: 'abc' }, '请填写正确的处罚金额'],
  [{ fineAmount: '1.005' }, '请填写正确的处罚金额'],
  // A needless zero at the start is refused, zeros elsewhere aren't.
  [{ fineAmount: '0200.00' }, '请填写正确的处罚金额'],
  [{ fineAmount: '1010.00' }, undefined],
  // Without a way to pay there is no message here: the forms see to it that one is chosen.
  [{ fineAmount: '10.05' }, undefined],
  [{ fineAmount: '100000005.00' }, undefined],
  [{ fineAmount: '10', paymentType: BY_BANK }, '请填写如何缴纳罚款'],
  [{ ...byDate, correctionPeriodDate: '' }, '请选择改正期限'],
  [{ ...byDate, correctionPeriodDate: '2026-5-2' }, '改正期限不能早于今天'],
  [byDate, undefined],
])('the message about a penalty with %o is %s', (change, fault) =>
  expect(penaltyFault({ ...penalty, ...change }, today)).toBe(fault),
)

it('the date by which the act is to be put right may be past only if it is the stored one', () => {
  const pastDate = { ...penalty, ...byDate, correctionPeriodDate: '2026-05-01' }
  const sameDateStored = '2026-5-1'
  const otherDateStored = '2026-5-2'
  expect(penaltyFault(pastDate, today, sameDateStored)).toBeUndefined()
  expect(penaltyFault(pastDate, today, otherDateStored)).toBe('改正期限不能早于今天')
})
