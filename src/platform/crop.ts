import type { Size } from '@/utils/picture'
import { askLayer, loadLayer } from './layer'

/** Lets the officer move a picture under a frame of that shape; rejects for what is no picture. */
export async function cropPhoto(file: Blob, size: Size): Promise<File | undefined> {
  const layer = await loadLayer(import('./CropLayer.vue'))
  if (!layer) return undefined
  const picture = await createImageBitmap(file)
  return askLayer<File | undefined>(layer, undefined, { picture, size })
}
