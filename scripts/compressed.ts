import { readdirSync } from 'node:fs'
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { Plugin } from 'vite'

const shrink = promisify(brotliCompress)
const params = { [constants.BROTLI_PARAM_QUALITY]: 7 }

/** Puts a compressed copy beside each text of the build, for the server to send on slow lines. */
export function compressed(): Plugin {
  return {
    name: 'compressed',
    // Test pages have a root of their own, and stay on this machine.
    apply: ({ root }) => !root,
    async writeBundle({ dir }) {
      const files = readdirSync(dir!, { recursive: true, encoding: 'utf8' })
        .filter((name) => /\.(m?js|css|html)$/.test(name))
        .map((name) => join(dir!, name))
      await Promise.all(
        files.map(async (file) => writeFile(`${file}.br`, await shrink(await readFile(file), { params }))),
      )
    },
  }
}
