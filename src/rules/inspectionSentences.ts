/** What an inspection looked at and found, until its officers put that otherwise. */

const NOTHING = '未发现违法行为'
const FOUND = '发现以下涉嫌违法行为：\n'
const numbered = (lines: string[]) => lines.map((line, i) => `${i + 1}.${line}`).join('\n')

export const checkedSentence = (party: string, ofParty: string, ofProducts: string[]) =>
  `对${party || '检查对象'}进行了以下检查：\n` +
  numbered([
    ...(ofParty ? [`主体检查：${ofParty}`] : []),
    ...ofProducts.map((product) => `产品检查：${product}`),
  ])

export const findingsSentence = (found: string[]) => (found.length ? FOUND + numbered(found) : `${NOTHING}。`)

/** Whom the sentence names; undefined where an officer wrote his own. */
export const partyNameIn = (sentence: string) =>
  /^对(?!该|当事人|检查对象)(.+)进行了以下检查：\n1\.(?:主体|产品)检查：/.exec(sentence)?.[1]

/** What the sentence says was found, a line each; undefined where an officer wrote his own. */
export function findingsInSentence(sentence: string) {
  if (sentence.startsWith(NOTHING)) return []
  if (!sentence.startsWith(FOUND)) return undefined
  const lines = sentence.slice(FOUND.length).split('\n')
  return lines.map((line) => line.replace(/^\d+\./, '').trim()).filter(Boolean)
}
