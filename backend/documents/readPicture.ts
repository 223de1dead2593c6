import { createInflate } from 'node:zlib'
import { loadImage } from '@napi-rs/canvas'
import { isPng, pixelsOf } from '../server/pixels'

/** What a PNG holds of its picture. Throws where the file breaks off. */
function packedIn(png: Buffer) {
  const parts: Buffer[] = []
  for (let at = 8, kind = ''; kind !== 'IEND';) {
    const end = at + 12 + png.readUInt32BE(at)
    kind = png.toString('latin1', at + 4, at + 8)
    if (kind === 'IDAT') parts.push(png.subarray(at + 8, end - 4))
    at = end
  }
  return Buffer.concat(parts)
}

/** Of a pixel, at most: four colours of two, and one more where a row begins. */
const BYTES = 9

async function unpack(png: Buffer, most: number) {
  const unpacked = createInflate({ chunkSize: 2 ** 20 })
  unpacked.end(packedIn(png))
  let size = 0
  for await (const part of unpacked) {
    size += (part as Buffer).length
    if (size > most) throw new Error('This picture is larger than it says')
  }
}

/**
 * Rejects for what is no picture. A damaged PNG is none either, though it can be shown in part: no paper can be
 * made with it. Nor is one that unpacks to more than it says, and would fill the memory.
 */
export async function readPicture(file: Buffer) {
  // What is written as text is drawn by rules of its own, which can take minutes.
  if (!pixelsOf(file)) throw new Error('This is no picture')
  const picture = await loadImage(file)
  if (isPng(file)) await unpack(file, picture.width * picture.height * BYTES)
  return picture
}
