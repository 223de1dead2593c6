import { createInflate } from 'node:zlib'
import { loadImage } from '@napi-rs/canvas'
import { isPng, pixelCountOf } from '../server/pixels'

/** The compressed pixels of a PNG. Throws if the end of the file is missing. */
function compressedPixels(png: Buffer) {
  const parts: Buffer[] = []
  // After 8 bytes, the file consists of chunks: the length of the data, the kind, the data, and 4 bytes to check them.
  let offset = 8
  let kind = ''
  while (kind !== 'IEND') {
    const end = offset + 12 + png.readUInt32BE(offset)
    kind = png.toString('latin1', offset + 4, offset + 8)
    if (kind === 'IDAT') parts.push(png.subarray(offset + 8, end - 4))
    offset = end
  }
  return Buffer.concat(parts)
}

/** The most bytes that a pixel can need: four channels of two bytes, and one byte at the beginning of each row. */
const BYTES_PER_PIXEL = 9

/** Throws if the PNG is damaged, or holds more bytes than `limit`. */
async function checkPixels(png: Buffer, limit: number) {
  const unpacked = createInflate({ chunkSize: 2 ** 20 })
  unpacked.end(compressedPixels(png))
  let size = 0
  for await (const part of unpacked) {
    size += (part as Buffer).length
    if (size > limit) throw new Error('This picture is larger than it says')
  }
}

/**
 * Rejects if the file is no picture. It also rejects a damaged PNG, with which no paper can be made, and a PNG that
 * holds more than its size says, which would fill the memory when a PDF is made of it.
 */
export async function readPicture(file: Buffer) {
  // Pictures that are written as text, such as SVG, are not read: drawing them can take minutes.
  if (!pixelCountOf(file)) throw new Error('This is no picture')
  const picture = await loadImage(file)
  if (isPng(file)) await checkPixels(file, picture.width * picture.height * BYTES_PER_PIXEL)
  return picture
}
