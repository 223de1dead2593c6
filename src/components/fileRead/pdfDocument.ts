import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist'
import workerSrc from 'pdfjs-dist/build/pdf.worker.min.mjs?url'

GlobalWorkerOptions.workerSrc = workerSrc

/** What an old web view lacks was loaded into the page only, so that the page does the worker's work there. */
async function stayInPage() {
  const page = globalThis as { pdfjsWorker?: unknown }
  page.pdfjsWorker ??= await import('pdfjs-dist/build/pdf.worker.min.mjs')
}

/** Letters that a document doesn't bring along are served with the app. */
export async function openPdf(file: Blob) {
  if ('__core-js_shared__' in globalThis) await stayInPage()
  // Whole addresses: the worker that fetches them stands in another folder than the page.
  const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href
  const fonts = {
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  }
  return getDocument({ data: await file.arrayBuffer(), ...fonts }).promise
}
