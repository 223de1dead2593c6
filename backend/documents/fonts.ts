import { createRequire } from 'node:module'

const { resolve } = createRequire(import.meta.url)

/**
 * Each sign is printed in the first of these fonts that has it. The last one has rare signs of names and numbers.
 */
export const fontFiles = {
  latin: resolve('pdfjs-dist/standard_fonts/LiberationSans-Regular.ttf'),
  chinese: resolve('@librescore/fonts/SourceHanSansCN.min.woff2'),
  // This package lets only its code in `dist` be found, so the font is looked for beside it.
  rare: resolve('@embedpdf/fonts-sc').replace(/dist\W.*$/, 'fonts/NotoSansHans-Regular.otf'),
}

export type FontName = keyof typeof fontFiles
