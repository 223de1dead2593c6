import type { Size } from '@/utils/picture'
import { askLayer } from './layer'

/** Lets the officer move a picture under a frame of that shape; rejects for what is no picture. */
export async function cropPhoto(file: Blob, size: Size): Promise<File | undefined> {
  const { default: CropLayer } = await import('./CropLayer.vue')
  const picture = await createImageBitmap(file)
  return askLayer<File | undefined>(CropLayer, undefined, { picture, size })
}
