/** The texts that officers get proposed about what was inspected and what was found. They may write their own. */

const NOTHING_FOUND = '未发现违法行为'
const FINDINGS_HEAD = '发现以下涉嫌违法行为：\n'
const numbered = (lines: string[]) => lines.map((line, index) => `${index + 1}.${line}`).join('\n')

/** Says what was inspected: `partyChecks` about the party itself, `productChecks` with a text for each product. */
export function checkedSentence(party: string, partyChecks: string, productChecks: string[]) {
  const lines = productChecks.map((product) => `产品检查：${product}`)
  if (partyChecks) lines.unshift(`主体检查：${partyChecks}`)
  return `对${party || '检查对象'}进行了以下检查：\n${numbered(lines)}`
}

export const findingsSentence = (findings: string[]) =>
  findings.length ? FINDINGS_HEAD + numbered(findings) : `${NOTHING_FOUND}。`

/**
 * The party's name in a text by `checkedSentence`; undefined if an officer wrote the text, or if it only has a word for
 * any party (该…, 当事人, 检查对象) in place of a name.
 */
export const partyNameIn = (sentence: string) =>
  /^对(?!该|当事人|检查对象)(.+)进行了以下检查：\n1\.(?:主体|产品)检查：/.exec(sentence)?.[1]

/**
 * The findings in a text by `findingsSentence`, also after an officer has changed its lines; undefined if the text
 * begins in another way, because then he wrote all of it himself.
 */
export function findingsInSentence(sentence: string) {
  if (sentence.startsWith(NOTHING_FOUND)) return []
  if (!sentence.startsWith(FINDINGS_HEAD)) return undefined
  const lines = sentence.slice(FINDINGS_HEAD.length).split('\n')
  return lines.map((line) => line.replace(/^\d+\./, '').trim()).filter(Boolean)
}
