import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

const root = 'node_modules/pdfjs-dist'
const folders = ['cmaps', 'standard_fonts', 'wasm']

/** Puts the files with which the app shows PDFs under `pdfjs/`: fonts, tables of characters and decoders. */
export function pdfFiles(): Plugin {
  return {
    name: 'pdf-files',
    generateBundle() {
      for (const folder of folders) {
        for (const file of readdirSync(join(root, folder))) {
          if (file.startsWith('LICENSE')) continue
          this.emitFile({
            type: 'asset',
            fileName: `pdfjs/${folder}/${file}`,
            source: readFileSync(join(root, folder, file)),
          })
        }
      }
    },
    // During development nothing is built, and the files come from their package.
    configureServer(server) {
      server.middlewares.use('/pdfjs', (request, response, next) => {
        const path = decodeURIComponent(request.url!.split('?')[0])
        const file = join(root, path.replaceAll('..', ''))
        if (existsSync(file)) response.end(readFileSync(file))
        else next()
      })
    },
  }
}
