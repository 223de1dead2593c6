import { testAnswer } from './answers'
import type { ScannedCode } from './codeReader'
import { askLayer, loadLayer } from './layer'

export type { ScannedCode }

/** Why the officer came back without a code. */
export type NoCode = 'cancelled' | 'refused' | 'missing'

let reading = false

/** Reads a QR or bar code by the camera, from a picture of the album, or as the officer types it. */
export async function scanCode({ album = true } = {}): Promise<ScannedCode | NoCode> {
  const set = testAnswer('scan')
  if (set !== undefined) return set === 'cancel' ? 'cancelled' : { result: set, type: 'qr_code' }
  // The first tap's camera may take a moment to appear.
  if (reading) return 'cancelled'
  reading = true
  try {
    const layer = await loadLayer(import('./ScannerLayer.vue'))
    return layer ? await askLayer<ScannedCode | NoCode>(layer, 'cancelled', { album }) : 'cancelled'
  } finally {
    reading = false
  }
}
