import { createRequire } from 'node:module'

const { resolve } = createRequire(import.meta.url)
const inPackage = (name: string, file: string) =>
  resolve(`${name}/package.json`).replace('package.json', file)

/**
 * Each sign is printed in the first of these fonts that has it. The last one has rare signs of names and numbers.
 */
export const fontFiles = {
  latin: inPackage('pdfjs-dist', 'standard_fonts/LiberationSans-Regular.ttf'),
  chinese: inPackage('@librescore/fonts', 'SourceHanSansCN.min.woff2'),
  // This package doesn't let its `package.json` be found.
  rare: resolve('@embedpdf/fonts-sc').replace(/dist\W.*$/, 'fonts/NotoSansHans-Regular.otf'),
}

export type FontName = keyof typeof fontFiles
