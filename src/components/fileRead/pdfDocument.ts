// The legacy build, because the usual one needs functions that older web views lack.
import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist/legacy/build/pdf.min.mjs'
import workerSrc from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'

/**
 * Fetches the script of the PDF worker once and keeps it. If pdf.js fetched it by itself and failed, it would never try
 * again, and no document could be shown until the app is restarted.
 */
async function fetchWorker() {
  if (GlobalWorkerOptions.workerSrc) return
  const answer = await fetch(workerSrc)
  if (!answer.ok) throw new Error(`The PDF worker: ${answer.status}`)
  const script = new Blob([await answer.text()], { type: 'text/javascript' })
  GlobalWorkerOptions.workerSrc = URL.createObjectURL(script)
}

/**
 * On an old web view the page does the worker's work: pdf.js starts no worker if it finds `pdfjsWorker`. The functions
 * that such a view lacks were loaded into the page only, and a worker wouldn't have them.
 */
async function workInPage() {
  const page = globalThis as { pdfjsWorker?: unknown }
  page.pdfjsWorker ??= await import('pdfjs-dist/legacy/build/pdf.worker.min.mjs')
}

/**
 * Begins to open a PDF, and answers the task, whose `promise` brings the document or fails. Call `destroy()` on the
 * task when it is no longer needed, also if the document couldn't be opened.
 */
export async function openPdf(file: Blob) {
  await ('lacksNewFunctions' in globalThis ? workInPage() : fetchWorker())
  // Absolute addresses, because the worker that fetches them has another base address than the page.
  const folder = (name: string) => new URL(`pdfjs/${name}/`, document.baseURI).href
  const servedFiles = {
    cMapUrl: folder('cmaps'),
    standardFontDataUrl: folder('standard_fonts'),
    wasmUrl: folder('wasm'),
  }
  return getDocument({ data: await file.arrayBuffer(), ...servedFiles })
}
