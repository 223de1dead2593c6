import { expect, test } from 'vitest'
import { toGps, toGcj02 } from './mapCoordinates'

test('coordinates are shifted like the maps of the country, and only within it', () => {
  const { latitude, longitude } = toGcj02(39.915, 116.404)
  expect(latitude).toBeCloseTo(39.91640428150164, 9)
  expect(longitude).toBeCloseTo(116.41024449916938, 9)
  expect(toGcj02(48.8584, 2.2945)).toEqual({ latitude: 48.8584, longitude: 2.2945 })
  const back = toGps({ latitude, longitude })
  expect(back.latitude).toBeCloseTo(39.915, 7)
  expect(back.longitude).toBeCloseTo(116.404, 7)
})
