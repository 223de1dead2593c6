import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Bundled, and not fetched from outside. Named by its path alone, because Capacitor sends full addresses
// out to the network.
prepareZXingModule({ overrides: { locateFile: () => new URL(reader, document.baseURI).pathname } })

const detector = new BarcodeDetector({
  formats: [
    'qr_code',
    'data_matrix',
    'code_128',
    'code_39',
    'code_93',
    'codabar',
    'ean_13',
    'ean_8',
    'itf',
    'upc_a',
    'upc_e',
  ],
})

export interface Code {
  result: string
  type: string
}

/** The first code in a picture, if there is one. */
export async function readCode(picture: Blob | HTMLVideoElement): Promise<Code | undefined> {
  const [code] = await detector.detect(picture)
  return code && { result: code.rawValue, type: code.format }
}
