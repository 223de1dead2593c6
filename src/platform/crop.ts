import type { Size } from '@/utils/picture'
import { askLayer, loadLayerOrTip } from './layer'

/**
 * Lets the officer move and zoom a picture under a frame, and answers the part in the frame as a photo of that size;
 * undefined if he goes back, or if the layer can't be loaded, which he is told. Rejects if the file is no picture.
 */
export async function cropPhoto(file: Blob, size: Size): Promise<File | undefined> {
  const layer = await loadLayerOrTip(import('./CropLayer.vue'))
  if (!layer) return undefined
  const picture = await createImageBitmap(file)
  const answerIfClosed = undefined
  return askLayer<File | undefined>(layer, answerIfClosed, { picture, size })
}
