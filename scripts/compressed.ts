import { readdirSync } from 'node:fs'
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { Plugin } from 'vite'

const compress = promisify(brotliCompress)
const params = { [constants.BROTLI_PARAM_QUALITY]: 7 }

async function writeCompressedCopy(file: string) {
  const content = await readFile(file)
  await writeFile(`${file}.br`, await compress(content, { params }))
}

/** Puts a compressed copy beside each script, style and page of the build. The server sends it to save time. */
export function compressed(): Plugin {
  return {
    name: 'compressed',
    // Only the app itself is built without a `root`. Test pages have one: they stay on this machine, and need no copy.
    apply: ({ root }) => !root,
    async writeBundle({ dir }) {
      const files = readdirSync(dir!, { recursive: true, encoding: 'utf8' })
        .filter((name) => /\.(m?js|css|html)$/.test(name))
        .map((name) => join(dir!, name))
      await Promise.all(files.map(writeCompressedCopy))
    },
  }
}
