/** The letters that stand in an anchor for these signs of an article's code. */
const letters: Record<string, string> = { '.': 'A', '（': 'B', '）': 'C', '《': 'D', '》': 'E' }

/** The mark of an article within its law. A link to an article carries it, so that the law opens there. */
export function articleAnchor(code: string) {
  return code.replace(/[.（）《》]/g, (sign) => letters[sign])
}
