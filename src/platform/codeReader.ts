import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Bundled, and not fetched from outside. Named by its path alone, because Capacitor sends full addresses
// out to the network.
const overrides = { locateFile: () => new URL(reader, document.baseURI).pathname }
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
  result: string
  type: string
}

/** Where its file can't be fetched the reader keeps that failure, and would see no code until the app starts anew. */
export async function loadCodeReader() {
  try {
    await prepareZXingModule({ overrides, fireImmediately: true })
    return true
  } catch {
    purgeZXingModule()
    return false
  }
}

/** The first code in a picture, if there is one. */
export async function readCode(picture: Blob | HTMLCanvasElement): Promise<ScannedCode | undefined> {
  const [code] = await detector.detect(picture)
  return code && { result: code.rawValue, type: code.format }
}

const SIDE = 640

/** Reads the middle of what the camera sees, where the officer holds the code: the rest costs only time. */
export function createFrameReader(video: HTMLVideoElement) {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = SIDE
  const drawing = canvas.getContext('2d', { willReadFrequently: true })!
  return () => {
    const { videoWidth: width, videoHeight: height } = video
    const side = Math.min(width, height)
    drawing.drawImage(video, (width - side) / 2, (height - side) / 2, side, side, 0, 0, SIDE, SIDE)
    return readCode(canvas)
  }
}
