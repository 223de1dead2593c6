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
