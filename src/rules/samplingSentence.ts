import { gap, type Sentence } from './sentence'

/** How a notice addresses its party. */
export function addressOf(name: string | undefined | null) {
  if (!name) return '你（单位）'
  return name.includes('公司') ? '你单位' : '你'
}

interface Suspected {
  objectName?: string | null
  caseName?: string | null
}

export function samplingSentence({ objectName, caseName }: Suspected): Sentence {
  const who = addressOf(objectName)
  return ['因', who, '涉嫌', gap('caseName', caseName), '本机关依法对', who, '下列物品抽样取证。']
}
