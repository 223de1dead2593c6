/** Sections are numbered in Chinese numerals as they are drawn. */
export interface LegalText {
  preamble?: string[]
  sections: { heading: string; paragraphs: string[] }[]
  copyright: string
}

const digits = '一二三四五六七八九十'

/** From 1 to 19. */
export function numeral(n: number) {
  return n <= 10 ? digits[n - 1] : '十' + digits[n - 11]
}
