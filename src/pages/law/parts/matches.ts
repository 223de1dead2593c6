/** One anchor for each place in which a keyword stands, in reading order. Steps lead from article to article. */
type Matches = readonly string[]

/** The first match of the next article; in the last article, its last match. */
export function nextMatch(matches: Matches, at: number) {
  const next = matches.findIndex((anchor, i) => i > at && anchor !== matches[at])
  return next < 0 ? matches.length - 1 : next
}

/** The first match of this article, or of the one before when that is where the officer is. */
export function previousMatch(matches: Matches, at: number) {
  return at > 0 ? matches.indexOf(matches[at - 1]) : 0
}

/** Marks a keyword in the text of HTML, never inside its tags; `count` is how often it was found. */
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
    const marked = pieces.flatMap((piece, i) => {
      if (!i) return [piece]
      const mark = document.createElement('mark')
      mark.textContent = keyword
      return [mark, piece]
    })
    text.replaceWith(...marked)
  }
  return { html: count ? body.innerHTML : html, count }
}
