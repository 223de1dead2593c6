import { testAnswer } from './answers'
import type { ScannedCode } from './codeReader'
import { askLayer, loadLayerOrTip } from './layer'

export type { ScannedCode }

/** Why there is no code. 'refused' and 'missing' speak of the camera: the app may not use it, or there is none. */
export type NoCode = 'cancelled' | 'refused' | 'missing'

let isScanning = false

/** Reads a QR or bar code by the camera, from a photo (`album`), or as the officer types it. */
export async function scanCode({ album = true } = {}): Promise<ScannedCode | NoCode> {
  const preset = testAnswer('scan')
  if (preset === 'cancel') return 'cancelled'
  if (preset !== undefined) return { result: preset, type: 'qr_code' }
  // The scanner may take a moment to appear, and the officer may tap again meanwhile.
  if (isScanning) return 'cancelled'
  isScanning = true
  try {
    const layer = await loadLayerOrTip(import('./ScannerLayer.vue'))
    return layer ? await askLayer<ScannedCode | NoCode>(layer, 'cancelled', { album }) : 'cancelled'
  } finally {
    isScanning = false
  }
}
