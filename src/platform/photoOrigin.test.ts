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

/** Where the time and the place begin in the photo above. */
const TIME_START = 122
const PLACE_START = 142
/** The place has six fractions: degrees, minutes and seconds, to the north and to the east. */
const FRACTION_SIZE = 8
const PLACE_END = PLACE_START + 6 * FRACTION_SIZE
test.each([
  ['    :  :     :  :  ', 0],
  ['0000:00:00 00:00:00', 1],
  ['unknown            ', 1],
])(
  'a photo has no time and no place if its camera wrote "%s" and 0/%i for them',
  async (time, denominator) => {
    const photo = Buffer.from(HEAD, 'base64')
    photo.write(time, TIME_START)
    for (let start = PLACE_START; start < PLACE_END; start += FRACTION_SIZE) {
      photo.writeUInt32LE(0, start)
      photo.writeUInt32LE(denominator, start + 4)
    }
    expect(await photoOrigin(new Blob([photo]))).toEqual({})
  },
)
