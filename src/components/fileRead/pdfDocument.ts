// The usual build needs what web views of this year brought.
import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist/legacy/build/pdf.min.mjs'
import workerSrc from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'

/**
 * The worker is fetched once and kept: pdf.js never asks for it again when that failed, and would show no paper
 * until the app starts anew.
 */
async function fetchWorker() {
  if (GlobalWorkerOptions.workerSrc) return
  const answer = await fetch(workerSrc)
  if (!answer.ok) throw new Error(`The PDF worker: ${answer.status}`)
  const script = new Blob([await answer.text()], { type: 'text/javascript' })
  GlobalWorkerOptions.workerSrc = URL.createObjectURL(script)
}

/** What an old web view lacks was loaded into the page only, so that the page does the worker's work there. */
async function stayInPage() {
  const page = globalThis as { pdfjsWorker?: unknown }
  page.pdfjsWorker ??= await import('pdfjs-dist/legacy/build/pdf.worker.min.mjs')
}

/** Letters that a document doesn't bring along are served with the app. `destroy()` ends its work, opened or not. */
export async function openPdf(file: Blob) {
  await ('oldView' in globalThis ? stayInPage() : fetchWorker())
  // Whole addresses: the worker that fetches them stands in another folder than the page.
  const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href
  const fonts = {
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  }
  return getDocument({ data: await file.arrayBuffer(), ...fonts })
}
