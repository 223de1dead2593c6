import { getDocument, OPS } from 'pdfjs-dist/legacy/build/pdf.mjs'

/** The text of a PDF, and how many pictures stand on it, signatures among them; for tests. */
export async function readPdf(file: Uint8Array) {
  // The copy is needed because the PDF reader refuses a `Buffer`.
  const paper = await getDocument({ data: new Uint8Array(file), verbosity: 0 }).promise
  const contents = { text: '', pages: [] as string[], pictures: 0 }
  for (let i = 1; i <= paper.numPages; i++) {
    const page = await paper.getPage(i)
    const { items } = await page.getTextContent()
    const { fnArray } = await page.getOperatorList()
    contents.pages.push(items.map((item) => ('str' in item ? item.str : '')).join(''))
    contents.text += contents.pages.at(-1)
    contents.pictures += fnArray.filter((one) => one === OPS.paintImageXObject).length
  }
  return contents
}
