import { expect, test } from 'vitest'
import { toGps, toGcj02 } from './mapCoordinates'

test('a GPS position is turned into that on the country’s maps and back, and stays the same abroad', () => {
  const beijing = { latitude: 39.915, longitude: 116.404 }
  const onMap = toGcj02(beijing.latitude, beijing.longitude)
  expect(onMap.latitude).toBeCloseTo(39.91640428150164, 9)
  expect(onMap.longitude).toBeCloseTo(116.41024449916938, 9)
  const back = toGps(onMap)
  expect(back.latitude).toBeCloseTo(beijing.latitude, 7)
  expect(back.longitude).toBeCloseTo(beijing.longitude, 7)

  const paris = { latitude: 48.8584, longitude: 2.2945 }
  expect(toGcj02(paris.latitude, paris.longitude)).toEqual(paris)
})
