import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

// Without this, the library would fetch its program from the internet.
const program = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
prepareZXingModule({ overrides: { wasmBinary: readFileSync(program).buffer as ArrayBuffer } })

/** The QR code in a picture; undefined without one, or when it is no picture. */
export async function readCode(picture: Buffer): Promise<string | undefined> {
  const codes = await readBarcodes(new Uint8Array(picture), { formats: ['QRCode'], tryHarder: true }).catch(
    () => [],
  )
  return codes[0]?.text
}
