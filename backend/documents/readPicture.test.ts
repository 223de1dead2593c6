import { createCanvas } from '@napi-rs/canvas'
import { crc32, deflateSync } from 'node:zlib'
import { expect, it } from 'vitest'
import { readPicture } from './readPicture'

function chunk(kind: string, data: Buffer) {
  const named = Buffer.concat([Buffer.from(kind), data])
  const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  check.writeUInt32BE(crc32(named))
  return Buffer.concat([length, named, check])
}

const canvas = createCanvas(60, 40)
canvas.getContext('2d').fillText('签名', 8, 20)
const png = canvas.toBuffer('image/png')
/** Its head says one pixel. */
const swollen = Buffer.concat([
  createCanvas(1, 1).toBuffer('image/png').subarray(0, 33),
  chunk('IDAT', deflateSync(Buffer.alloc(10_000))),
  chunk('IEND', Buffer.alloc(0)),
])

it('reads what cameras and pens make', async () => {
  const others = [canvas.toBuffer('image/jpeg'), canvas.toBuffer('image/webp'), canvas.toBuffer('image/avif')]
  for (const file of [png, ...others])
    expect(await readPicture(file)).toMatchObject({ width: 60, height: 40 })
})

it.each([
  ['a text', Buffer.from('note')],
  ['half a picture', png.subarray(0, png.length / 2)],
  ['more than it says', swollen],
  ['a drawing in words', Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')],
])('takes no picture from %s', async (_, file) => {
  await expect(readPicture(file)).rejects.toThrow()
})
