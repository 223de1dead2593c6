import { answer } from './answers'
import type { Code } from './codeReader'
import { askLayer, fetched } from './layer'

export type { Code }

/** Why the officer came back without a code. */
export type NoCode = 'cancelled' | 'refused' | 'missing'

let reading = false

/** Reads a QR or bar code by the camera, from a picture of the album, or as the officer types it. */
export async function scanCode({ album = true } = {}): Promise<Code | NoCode> {
  const set = answer('scan')
  if (set !== undefined) return set === 'cancel' ? 'cancelled' : { result: set, type: 'qr_code' }
  // The first tap's camera may take a moment to appear.
  if (reading) return 'cancelled'
  reading = true
  try {
    const layer = await fetched(import('./ScannerLayer.vue'))
    return layer ? await askLayer<Code | NoCode>(layer, 'cancelled', { album }) : 'cancelled'
  } finally {
    reading = false
  }
}
