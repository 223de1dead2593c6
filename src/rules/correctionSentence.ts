import { pronoun } from './checkObject'
import { placeOfCourt } from './sealSentences'
import { box, gap, type Sentence } from './sentence'

/**
 * What the officer writes into the sentences of a correction notice. Their other words are fixed, but for how they
 * address the party.
 */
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

/** The names by which officers know the gaps of a correction notice. */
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

/** `onPaper`: the sentences are worded as the paper prints them. */
export function correctionSentences(
  notice: CorrectionWords,
  enterpriseNature: number | undefined,
  onPaper = false,
): [order: Sentence, appeal: Sentence] {
  const you = pronoun(enterpriseNature)
  const gapOf = (name: keyof typeof correctionGaps) => gap(name, notice[name])
  /** Like `gapOf`, but if the text is missing, the paper prints `ifEmpty` in place of a line to write on. */
  const gapOrText = (name: keyof typeof correctionGaps, ifEmpty: string) =>
    onPaper && !notice[name] ? ifEmpty : gapOf(name)
  const atOnce = notice.isImmediately === 1
  const date = atOnce ? '' : notice.correctionDate
  // 及 ("and") stands before `punishRegulations`. On paper it is left out if that gap is empty.
  const and = !onPaper || notice.punishRegulations ? '及' : ''
  const court = placeOfCourt(notice.refuseOrganizationProceeding)
  // The sentence adds 人民法院, which `placeOfCourt` has cut off. A court like 铁路运输法院 keeps its whole name.
  const courtWord = court.endsWith('法院') ? '' : '人民法院'
  return [
    [
      `经查，${you}`,
      gapOf('lawEhaviorName'),
      '的行为，违反',
      gapOf('illegalRegulations'),
      '。依据《中华人民共和国行政处罚法》第二十八条第一款',
      gapOrText('punishRegulationsOne', ''),
      and,
      gapOrText('punishRegulations', ''),
      `的规定，现责令${you}（`,
      box('isImmediately', atOnce, '立即予以改正'),
      '/',
      box('correctionDate', !atOnce, `于${date || '　　　　'}之前`),
      '）按下列要求改正违法行为：',
      gapOf('lawEhaviorNameDesc'),
      '。（责令改正依法前置时适用：拒不改正的，本机关将依据',
      gapOrText('illegalOtherRegulation', '/'),
      '的规定，',
      gapOrText('punishRegulationsResult', '/'),
      '）',
    ],
    [
      '如对本决定不服，可以自收到本通知书之日起60日内向',
      gapOf('refuseOrganizationReview'),
      '申请行政复议；也可以在6个月内依法向',
      gap('refuseOrganizationProceeding', court),
      `${courtWord}提起行政诉讼。`,
    ],
  ]
}
