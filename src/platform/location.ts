import { Geolocation } from '@capacitor/geolocation'
import { answer, type PlaceParts } from './answers'

export interface Position {
  /** GCJ-02, as the country's maps count. */
  latitude: number
  longitude: number
  accuracy: number
  address: Partial<PlaceParts>
}

type Geocoder = (latitude: number, longitude: number) => Promise<Partial<PlaceParts> | undefined>
let geocode: Geocoder = async () => undefined

/** Phones know coordinates only; what lies there is asked of a service. */
export function useGeocoder(service: Geocoder) {
  geocode = service
}

const AXIS = 6378245
const FLAT = 0.00669342162296594323

function shift(x: number, y: number) {
  const wave = (value: number) =>
    ((20 * Math.sin(6 * value * Math.PI) + 20 * Math.sin(2 * value * Math.PI)) * 2) / 3
  const waves = (value: number, far: number) =>
    ((20 * Math.sin(value * Math.PI) + 40 * Math.sin((value / 3) * Math.PI)) * 2) / 3 + far
  const root = Math.sqrt(Math.abs(x))
  return {
    latitude:
      -100 +
      2 * x +
      3 * y +
      0.2 * y * y +
      0.1 * x * y +
      0.2 * root +
      wave(x) +
      waves(y, ((160 * Math.sin((y / 12) * Math.PI) + 320 * Math.sin((y * Math.PI) / 30)) * 2) / 3),
    longitude:
      300 +
      x +
      2 * y +
      0.1 * x * x +
      0.1 * x * y +
      0.1 * root +
      wave(x) +
      waves(x, ((150 * Math.sin((x / 12) * Math.PI) + 300 * Math.sin((x / 30) * Math.PI)) * 2) / 3),
  }
}

/** GPS coordinates (WGS-84) as the country's maps shift them; elsewhere they stay. */
export function toMapCoordinates(latitude: number, longitude: number) {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { latitude, longitude }
  const moved = shift(longitude - 105, latitude - 35)
  const angle = (latitude / 180) * Math.PI
  const magic = 1 - FLAT * Math.sin(angle) ** 2
  return {
    latitude:
      latitude + (moved.latitude * 180) / (((AXIS * (1 - FLAT)) / (magic * Math.sqrt(magic))) * Math.PI),
    longitude: longitude + (moved.longitude * 180) / ((AXIS / Math.sqrt(magic)) * Math.cos(angle) * Math.PI),
  }
}

/** Undefined when the place can't be determined. */
export async function position(): Promise<Position | undefined> {
  const set = answer('location')
  if (typeof set === 'string') return undefined
  if (set) return { accuracy: 10, address: {}, ...set }
  try {
    const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 15_000 })
    const place = toMapCoordinates(coords.latitude, coords.longitude)
    const address = (await geocode(place.latitude, place.longitude).catch(() => undefined)) ?? {}
    return { ...place, accuracy: coords.accuracy, address }
  } catch {
    return undefined
  }
}

/** Whether the phone's location service is switched on at all. */
export async function locationServiceOn() {
  if (answer('location')) return answer('location') !== 'off'
  try {
    await Geolocation.checkPermissions()
    return true
  } catch {
    // The plugin throws when the service is off.
    return false
  }
}
