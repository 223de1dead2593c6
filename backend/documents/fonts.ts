import { createRequire } from 'node:module'

const { resolve } = createRequire(import.meta.url)

/** The Chinese font has no Latin letters, digits and signs; the other one has only those. */
export const fontFiles = {
  chinese: resolve('@librescore/fonts/package.json').replace('package.json', 'SourceHanSansCN.min.woff2'),
  latin: resolve('pdfjs-dist/package.json').replace(
    'package.json',
    'standard_fonts/LiberationSans-Regular.ttf',
  ),
}
