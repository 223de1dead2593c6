import { pronoun } from './checkObject'
import { placeOfCourt } from './sealSentences'
import { box, gap, type Sentence } from './sentence'

/** What the officer writes into a correction notice; its other words never change. */
export interface CorrectionWords {
  lawEhaviorName: string
  illegalRegulations: string
  punishRegulationsOne: string
  punishRegulations: string
  lawEhaviorNameDesc: string
  illegalOtherRegulation: string
  punishRegulationsResult: string
  refuseOrganizationReview: string
  refuseOrganizationProceeding: string
  /** 1 at once, 0 by the date. */
  isImmediately: number
  correctionDate: string
}

/** Of each gap, what it is to the officer. */
export const correctionGaps = {
  lawEhaviorName: '违法行为',
  illegalRegulations: '违反的规定',
  punishRegulationsOne: '责令改正的依据',
  punishRegulations: '处罚规定',
  lawEhaviorNameDesc: '改正要求',
  illegalOtherRegulation: '拒不改正时依据的规定',
  punishRegulationsResult: '拒不改正的后果',
  refuseOrganizationReview: '申请行政复议单位',
  refuseOrganizationProceeding: '提起行政诉讼单位',
} satisfies Partial<Record<keyof CorrectionWords, string>>

/** The order itself, and how it can be fought. */
export function correctionSentences(
  notice: CorrectionWords,
  enterpriseNature: number | undefined,
  printed = false,
): [order: Sentence, appeal: Sentence] {
  const you = pronoun(enterpriseNature)
  const the = (name: keyof typeof correctionGaps) => gap(name, notice[name])
  const atOnce = notice.isImmediately === 1
  /** On paper no gap stays open that can be left empty. */
  const left = (name: keyof typeof correctionGaps, otherwise: string) =>
    printed && !notice[name] ? otherwise : the(name)
  const { punishRegulationsOne: basis, punishRegulations: rule } = notice
  return [
    [
      `经查，${you}`,
      the('lawEhaviorName'),
      '的行为，违反',
      the('illegalRegulations'),
      '。依据《中华人民共和国行政处罚法》第二十八条第一款',
      left('punishRegulationsOne', ''),
      printed && (!rule || !basis) ? (rule ? '及' : '') : '及',
      left('punishRegulations', ''),
      `的规定，现责令${you}（`,
      box('isImmediately', atOnce, '立即予以改正'),
      '/',
      box('correctionDate', !atOnce, `于${(!atOnce && notice.correctionDate) || '　　　　'}之前`),
      '）按下列要求改正违法行为：',
      the('lawEhaviorNameDesc'),
      '。（责令改正依法前置时适用：拒不改正的，本机关将依据',
      left('illegalOtherRegulation', '/'),
      '的规定，',
      left('punishRegulationsResult', '/'),
      '）',
    ],
    [
      '如对本决定不服，可以自收到本通知书之日起60日内向',
      the('refuseOrganizationReview'),
      '申请行政复议；也可以在6个月内依法向',
      gap('refuseOrganizationProceeding', placeOfCourt(notice.refuseOrganizationProceeding)),
      '人民法院提起行政诉讼。',
    ],
  ]
}
