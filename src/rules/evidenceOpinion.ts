/** What a signer says about pictures; the last one is followed by his own words, as "4|…". */
export const opinions = ['此照片情况属实', '此照片与原件一致', '此照片与原物相符', '其他']

export const OTHER_OPINION = '4'

export function readOpinion(signContent: string | undefined) {
  if (!signContent) return { opinion: '', words: '' }
  const known = /^[1-3]$/.test(signContent)
  return { opinion: known ? signContent : OTHER_OPINION, words: known ? '' : signContent.slice(2) }
}

export const writeOpinion = (opinion: string, words: string) =>
  opinion === OTHER_OPINION ? `${OTHER_OPINION}|${words.trim()}` : opinion

/** Most kinds keep the words of the last one beside it. */
export interface Opinion {
  signContent?: string
  otherSignContent?: string
}

export const opinionWithWords = ({ signContent, otherSignContent }: Opinion) =>
  signContent === OTHER_OPINION ? writeOpinion(OTHER_OPINION, otherSignContent ?? '') : signContent

export function opinionText(said: Opinion) {
  const { opinion, words } = readOpinion(opinionWithWords(said))
  return words || (opinions[Number(opinion) - 1] ?? '')
}
