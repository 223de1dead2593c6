import { pronounByName } from './checkObject'
import { goodsListTitles, goodsKindsIn } from './goods'
import { gap, shortGap, wideGap, type Sentence } from './sentence'

/** The `type` of a decision to seal (查封), and of one to seize (扣押). */
export const SEALING = 1
export const SEIZURE = 2

/**
 * What a decision does to the goods, and its mark in the number of the decision. A missing type counts as a seizure.
 */
export const sealWords = (type: number | string | undefined) =>
  Number(type) === SEALING ? { act: '查封', mark: '封' } : { act: '扣押', mark: '扣' }

/** The name of a court without 人民法院, because some papers print that word themselves. */
export const placeOfCourt = (court = '') => court.replace(/人民法院$/, '')

interface Decision {
  type?: number
  litigantName?: string
  /** How the party is addressed: 你, 你单位, or 你（单位） while the party isn't known. */
  enterpriseNatureStr?: string
  /** The illegal acts that are suspected. */
  lawbehaName?: string
  /** The clauses on which the decision rests. */
  lawbehaPunishwith?: string
  /** The lists of the goods. */
  files?: { name: string; num: string }[]
  /** For how many days the goods are sealed or seized. */
  day?: string
  /** The authority and the court where the party can appeal. */
  governmentName?: string
  courtName?: string
}

/** The decision itself, what the party has to observe, and where it can appeal. */
export function sealSentences(decision: Decision): Sentence[] {
  const { act } = sealWords(decision.type)
  const you = decision.enterpriseNatureStr || pronounByName(decision.litigantName)
  const gapOf = (name: Exclude<keyof Decision, 'type' | 'files'>) => gap(name, decision[name])
  return [
    [
      `经查，因${you}涉嫌`,
      gapOf('lawbehaName'),
      '，现依据《中华人民共和国行政强制法》第二十四条、《农业行政处罚程序规定》第四十五条、第四十六条以及',
      wideGap('lawbehaPunishwith', decision.lawbehaPunishwith),
      `的规定，本机关决定对${you}有关财物【详见`,
      gap('files', goodsListTitles(decision.files)),
      `】${act}`,
      shortGap('day', decision.day),
      '日。',
    ],
    `${act}期间，${you}应当妥善保管${act}的${goodsKindsIn(decision.files)}，任何人不得使用、销售、转移、损毁、隐匿。`,
    [
      '如对本决定不服，可以在收到本决定书之日起60日内向',
      gapOf('governmentName'),
      '申请行政复议；也可以 6 个月内向',
      gapOf('courtName'),
      '提起行政诉讼。行政复议和行政诉讼期间，本决定不停止执行。',
    ],
  ]
}
