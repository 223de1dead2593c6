/** What a signer can say about pictures. Stored is the number of the opinion, counted from 1. */
export const opinions = ['此照片情况属实', '此照片与原件一致', '此照片与原物相符', '其他']

/** The opinion that the signer gives in his own words. */
export const OTHER_OPINION = '4'

/** Splits an opinion such as "4|…" into its number and the signer's own words. */
export function parseOpinion(signContent: string | undefined) {
  if (!signContent) return { opinion: '', words: '' }
  if (/^[1-3]$/.test(signContent)) return { opinion: signContent, words: '' }
  return { opinion: OTHER_OPINION, words: signContent.slice('4|'.length) }
}

export const formatOpinion = (opinion: string, words: string) =>
  opinion === OTHER_OPINION ? `${OTHER_OPINION}|${words.trim()}` : opinion

export interface Opinion {
  /** The number of the opinion. Some kinds of documents also store the signer's own words here. */
  signContent?: string
  /** The signer's own words, in all other kinds of documents. */
  otherSignContent?: string
}

/** The opinion with the signer's own words in one text, whichever way the document stores them. */
export const opinionWithWords = ({ signContent, otherSignContent }: Opinion) =>
  signContent === OTHER_OPINION ? formatOpinion(OTHER_OPINION, otherSignContent ?? '') : signContent

export function opinionText(stored: Opinion) {
  const { opinion, words } = parseOpinion(opinionWithWords(stored))
  return words || (opinions[Number(opinion) - 1] ?? '')
}
