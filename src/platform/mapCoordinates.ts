export interface Coordinates {
  latitude: number
  longitude: number
}

const AXIS = 6378245
const FLAT = 0.00669342162296594323

/** Sums sine waves over one coordinate, each given as its height and its length. */
function waves(value: number, ...parts: [height: number, length: number][]) {
  return parts.reduce((sum, [height, length]) => sum + height * Math.sin((value / length) * Math.PI), 0) / 1.5
}

/** How far the maps are shifted at a point given from 105° east, 35° north. */
function shift(x: number, y: number) {
  const fine = waves(x, [20, 1 / 6], [20, 1 / 2])
  const root = Math.sqrt(Math.abs(x))
  return {
    latitude:
      -100 +
      2 * x +
      3 * y +
      0.2 * y * y +
      0.1 * x * y +
      0.2 * root +
      fine +
      waves(y, [20, 1], [40, 3], [160, 12], [320, 30]),
    longitude:
      300 +
      x +
      2 * y +
      0.1 * x * x +
      0.1 * x * y +
      0.1 * root +
      fine +
      waves(x, [20, 1], [40, 3], [150, 12], [300, 30]),
  }
}

/** GPS coordinates (WGS-84) as the country's maps shift them (GCJ-02); elsewhere they stay. */
export function toMapCoordinates(latitude: number, longitude: number) {
  const abroad = longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271
  if (abroad) return { latitude, longitude }
  const moved = shift(longitude - 105, latitude - 35)
  const angle = (latitude / 180) * Math.PI
  const bend = 1 - FLAT * Math.sin(angle) ** 2
  const north = ((AXIS * (1 - FLAT)) / bend ** 1.5) * Math.PI
  const east = (AXIS / Math.sqrt(bend)) * Math.cos(angle) * Math.PI
  return {
    latitude: latitude + (moved.latitude * 180) / north,
    longitude: longitude + (moved.longitude * 180) / east,
  }
}

/** The way back, for services that count as GPS does; exact to a centimetre. */
export function toGps(place: Coordinates): Coordinates {
  let { latitude, longitude } = place
  for (let i = 0; i < 3; i++) {
    const moved = toMapCoordinates(latitude, longitude)
    latitude += place.latitude - moved.latitude
    longitude += place.longitude - moved.longitude
  }
  return { latitude, longitude }
}
