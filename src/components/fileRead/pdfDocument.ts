import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist'
import workerSrc from 'pdfjs-dist/build/pdf.worker.min.mjs?url'

GlobalWorkerOptions.workerSrc = workerSrc

/** Letters that a document doesn't bring along are served with the app. */
export async function openPdf(file: Blob) {
  // Whole addresses: the worker that fetches them stands in another folder than the page.
  const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href
  const fonts = {
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  }
  return getDocument({ data: await file.arrayBuffer(), ...fonts }).promise
}
