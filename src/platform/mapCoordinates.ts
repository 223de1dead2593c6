export interface Coordinates {
  latitude: number
  longitude: number
}

/** The earth as GCJ-02 takes it: half its width at the equator, in metres, and the square of its eccentricity. */
const EARTH_RADIUS = 6378245
const ECCENTRICITY_SQUARED = 0.00669342162296594323

/** Two thirds of the sum of several sine waves at a point. Of each wave its height and half its length are given. */
function waves(point: number, ...parts: [height: number, halfLength: number][]) {
  let sum = 0
  for (const [height, halfLength] of parts) sum += height * Math.sin((point / halfLength) * Math.PI)
  return sum / 1.5
}

/**
 * How many metres GCJ-02 moves a point to the north and to the east. `x` and `y` are its distances in degrees from 105°
 * east and 35° north. The formula is fixed, with all its numbers.
 */
function shift(x: number, y: number) {
  const shortWaves = waves(x, [20, 1 / 6], [20, 1 / 2])
  const root = Math.sqrt(Math.abs(x))
  return {
    north:
      -100 +
      2 * x +
      3 * y +
      0.2 * y * y +
      0.1 * x * y +
      0.2 * root +
      shortWaves +
      waves(y, [20, 1], [40, 3], [160, 12], [320, 30]),
    east:
      300 +
      x +
      2 * y +
      0.1 * x * x +
      0.1 * x * y +
      0.1 * root +
      shortWaves +
      waves(x, [20, 1], [40, 3], [150, 12], [300, 30]),
  }
}

/**
 * Turns GPS coordinates (WGS-84) into those of the country's maps (GCJ-02), which lie some hundred metres beside them.
 * Abroad both are the same.
 */
export function toGcj02(latitude: number, longitude: number) {
  const abroad = longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271
  if (abroad) return { latitude, longitude }
  const shifted = shift(longitude - 105, latitude - 35)
  const angle = (latitude / 180) * Math.PI
  const curvature = 1 - ECCENTRICITY_SQUARED * Math.sin(angle) ** 2
  // The length in metres of 180 degrees, to the north and to the east.
  const northLength = ((EARTH_RADIUS * (1 - ECCENTRICITY_SQUARED)) / curvature ** 1.5) * Math.PI
  const eastLength = (EARTH_RADIUS / Math.sqrt(curvature)) * Math.cos(angle) * Math.PI
  return {
    latitude: latitude + (shifted.north * 180) / northLength,
    longitude: longitude + (shifted.east * 180) / eastLength,
  }
}

/** Turns coordinates of the country's maps back into GPS coordinates, exact to a centimetre. */
export function toGps(place: Coordinates): Coordinates {
  let { latitude, longitude } = place
  // There is no formula for the way back: each round corrects the guess by the distance that it misses.
  for (let round = 0; round < 3; round++) {
    const guess = toGcj02(latitude, longitude)
    latitude += place.latitude - guess.latitude
    longitude += place.longitude - guess.longitude
  }
  return { latitude, longitude }
}
