const letters: Record<string, string> = { '.': 'A', '（': 'B', '）': 'C', '《': 'D', '》': 'E' }

/** Under which an article is found in its law; links to articles carry it. */
export function articleAnchor(code: string) {
  return code.replace(/[.（）《》]/g, (sign) => letters[sign])
}
