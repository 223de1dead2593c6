import { pronounByName } from './checkObject'
import { gap, type Sentence } from './sentence'

interface Suspected {
  objectName?: string | null
  enterpriseNatureStr?: string
  caseName?: string | null
}

export function samplingSentence({ objectName, enterpriseNatureStr, caseName }: Suspected): Sentence {
  const who = enterpriseNatureStr || pronounByName(objectName)
  return ['因', who, '涉嫌', gap('caseName', caseName), '本机关依法对', who, '下列物品抽样取证。']
}
