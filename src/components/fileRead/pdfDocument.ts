// The usual build needs what web views of this year brought.
import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist/legacy/build/pdf.min.mjs'
import workerSrc from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'

GlobalWorkerOptions.workerSrc = workerSrc

/** What an old web view lacks was loaded into the page only, so that the page does the worker's work there. */
async function stayInPage() {
  const page = globalThis as { pdfjsWorker?: unknown }
  page.pdfjsWorker ??= await import('pdfjs-dist/legacy/build/pdf.worker.min.mjs')
}

/** Letters that a document doesn't bring along are served with the app. `destroy()` ends its work, opened or not. */
export async function openPdf(file: Blob) {
  if ('oldView' in globalThis) await stayInPage()
  // Whole addresses: the worker that fetches them stands in another folder than the page.
  const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href
  const fonts = {
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  }
  return getDocument({ data: await file.arrayBuffer(), ...fonts })
}
