import { pronounByName } from './checkObject'
import { gap, type Sentence } from './sentence'

interface Suspected {
  objectName?: string | null
  /** How the party is addressed: 你, 你单位, or 你（单位） while the party isn't known. */
  enterpriseNatureStr?: string
  caseName?: string | null
}

/** Says of whom samples are taken, and on what suspicion. */
export function samplingSentence({ objectName, enterpriseNatureStr, caseName }: Suspected): Sentence {
  const you = enterpriseNatureStr || pronounByName(objectName)
  return ['因', you, '涉嫌', gap('caseName', caseName), '本机关依法对', you, '下列物品抽样取证。']
}
