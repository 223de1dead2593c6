import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist'
import workerSrc from 'pdfjs-dist/build/pdf.worker.min.mjs?url'

GlobalWorkerOptions.workerSrc = workerSrc

/** Letters that a document doesn't bring along are served with the app. */
export async function openPdf(file: Blob) {
  const fonts = {
    cMapUrl: './pdfjs/cmaps/',
    standardFontDataUrl: './pdfjs/standard_fonts/',
    wasmUrl: './pdfjs/wasm/',
  }
  return getDocument({ data: await file.arrayBuffer(), ...fonts }).promise
}
