import { expect, test } from 'vitest'
import { toGcj02 } from './mapCoordinates'
import { photoOrigin } from './photoOrigin'

/** The head of a photo taken on 2026-03-05 at 09:07:03, at 32°24′ north and 105°48′ east. */
const HEAD = `/9j/4QC6RXhpZgAASUkqAAgAAAACAGmHBAABAAAAJgAAACWIBAABAAAAOAAAAAAAAAABAAOQAgAUAAAAbgAAAAAAAAAEAAEAAgACAAAATgAAAAIA
BQADAAAAggAAAAMAAgACAAAARQAAAAQABQADAAAAmgAAAAAAAAAyMDI2OjAzOjA1IDA5OjA3OjAzACAAAAABAAAAGAAAAAEAAAAAAAAAAQAAAGkAAAABAAAA
MAAAAAEAAAAAAAAAAQAAAP/Z`

test('a photo says when and where it was taken, and a plain picture says nothing', async () => {
  const photo = new Blob([Buffer.from(HEAD, 'base64')])
  const { time, place } = await photoOrigin(photo)
  expect(time).toEqual(new Date(2026, 2, 5, 9, 7, 3))
  expect(place).toEqual(toGcj02(32.4, 105.8))
  expect(await photoOrigin(new Blob(['GIF89a']))).toEqual({})
})

/** Where the time and the six fractions of the place stand in the photo above. */
const TIME_START = 122
const PLACE_START = 142
test.each([
  ['    :  :     :  :  ', 0],
  ['0000:00:00 00:00:00', 1],
  ['unknown            ', 1],
])('a camera that writes "%s" and 0/%i for time and place says nothing', async (time, denominator) => {
  const photo = Buffer.from(HEAD, 'base64')
  photo.write(time, TIME_START)
  for (let start = PLACE_START; start < PLACE_START + 48; start += 8) {
    photo.writeUInt32LE(0, start)
    photo.writeUInt32LE(denominator, start + 4)
  }
  expect(await photoOrigin(new Blob([photo]))).toEqual({})
})
