import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
import readerFile from 'zxing-wasm/reader/zxing_reader.wasm?url'

// The library would fetch its WASM file from another site. The app brings the file along, and names it by its path
// alone, because Capacitor sends full addresses out to the network.
const overrides = { locateFile: () => new URL(readerFile, document.baseURI).pathname }
prepareZXingModule({ overrides })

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

export interface ScannedCode {
  /** The text of the code. */
  result: string
  /** One of the formats above; "typed" if the officer typed the text. */
  type: string
}

/**
 * Loads the library's WASM file, and answers whether that worked. After a failure the library has to be reset: it would
 * keep the failure and see no code until the app starts again.
 */
export async function loadCodeReader() {
  try {
    await prepareZXingModule({ overrides, fireImmediately: true })
    return true
  } catch {
    purgeZXingModule()
    return false
  }
}

export async function readCode(picture: Blob | HTMLCanvasElement): Promise<ScannedCode | undefined> {
  const [code] = await detector.detect(picture)
  return code && { result: code.rawValue, type: code.format }
}

/** The side of the square in which a code is looked for, in pixels. */
const SIDE = 640

/**
 * Returns a function that looks for a code in the present picture of a video. It reads only a square in the middle,
 * where the officer holds the code, because the rest would only cost time.
 */
export function createFrameReader(video: HTMLVideoElement) {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = SIDE
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  return () => {
    const { videoWidth: width, videoHeight: height } = video
    const side = Math.min(width, height)
    context.drawImage(video, (width - side) / 2, (height - side) / 2, side, side, 0, 0, SIDE, SIDE)
    return readCode(canvas)
  }
}
