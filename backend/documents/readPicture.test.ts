import { createCanvas } from '@napi-rs/canvas'
import { crc32, deflateSync } from 'node:zlib'
import { expect, it } from 'vitest'
import { readPicture } from './readPicture'

/** A part of a PNG file: the length of its data, its kind, the data, and a check sum of both. */
function pngPart(kind: string, data: Buffer) {
  const kindAndData = Buffer.concat([Buffer.from(kind), data])
  const length = Buffer.alloc(4)
  length.writeUInt32BE(data.length)
  const checkSum = Buffer.alloc(4)
  checkSum.writeUInt32BE(crc32(kindAndData))
  return Buffer.concat([length, kindAndData, checkSum])
}

const canvas = createCanvas(60, 40)
canvas.getContext('2d').fillText('签名', 8, 20)
const png = canvas.toBuffer('image/png')
/** A PNG whose head says that it has one pixel, though its data are those of many. */
const oversized = Buffer.concat([
  // The head ends after 33 bytes.
  createCanvas(1, 1).toBuffer('image/png').subarray(0, 33),
  pngPart('IDAT', deflateSync(Buffer.alloc(10_000))),
  pngPart('IEND', Buffer.alloc(0)),
])

it('reads what cameras and pens make', async () => {
  const files = [
    png,
    canvas.toBuffer('image/jpeg'),
    canvas.toBuffer('image/webp'),
    canvas.toBuffer('image/avif'),
  ]
  for (const file of files) expect(await readPicture(file)).toMatchObject({ width: 60, height: 40 })
})

it.each([
  ['a text', Buffer.from('note')],
  ['half a picture', png.subarray(0, png.length / 2)],
  ['a picture with more data than its head says', oversized],
  ['an SVG drawing', Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')],
])('takes no picture from %s', async (_, file) => {
  await expect(readPicture(file)).rejects.toThrow()
})
