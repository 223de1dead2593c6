import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

const root = 'node_modules/pdfjs-dist'
const folders = ['cmaps', 'standard_fonts', 'wasm']

/** Serves the fonts and letter tables that PDFs need, under `pdfjs/`. */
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
    configureServer(server) {
      server.middlewares.use('/pdfjs', (request, response, next) => {
        const file = join(root, decodeURIComponent(request.url!.split('?')[0]).replaceAll('..', ''))
        if (existsSync(file)) response.end(readFileSync(file))
        else next()
      })
    },
  }
}
