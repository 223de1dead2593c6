/**
 * The matches of a keyword in a law, in reading order. Each is given by the anchor of the article in which it stands,
 * because the functions below step from article to article, not from match to match.
 */
type Matches = readonly string[]

/** The first match of the next article; in the last article, its last match. */
export function nextMatch(matches: Matches, index: number) {
  const next = matches.findIndex((anchor, i) => i > index && anchor !== matches[index])
  return next < 0 ? matches.length - 1 : next
}

/** The first match of this article. If the officer is there already, the first match of the article before. */
export function previousMatch(matches: Matches, index: number) {
  if (index === 0) return 0
  // From the first match of an article, the match before it lies in the article before.
  const anchor = matches[index - 1]
  return matches.indexOf(anchor)
}

/** Marks a keyword in the text of HTML, never inside its tags. `count` is how often the keyword stands there. */
export function markKeyword(html: string, keyword: string) {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const walker = document.createTreeWalker(body, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  let count = 0
  for (const text of texts) {
    const pieces = text.data.split(keyword)
    if (pieces.length === 1) continue
    count += pieces.length - 1
    // A marked keyword stands before each piece but the first.
    const marked = pieces.flatMap((piece, i) => {
      if (i === 0) return [piece]
      const mark = document.createElement('mark')
      mark.textContent = keyword
      return [mark, piece]
    })
    text.replaceWith(...marked)
  }
  return { html: count ? body.innerHTML : html, count }
}
