import { geocoder } from '@/utils/appConfig'
import type { PlaceParts } from './answers'
import { toGps, toGcj02, type Coordinates } from './mapCoordinates'

/** An answer of the geocoder, in the form that Nominatim and services like it have in common. */
interface GeocoderPlace {
  lat: string
  lon: string
  name?: string
  /** Missing if the service knows nothing about the point. */
  address?: Record<string, string | undefined>
}

/** The coordinates are GCJ-02, as on the country's maps. */
export interface FoundPlace extends Coordinates {
  address: PlaceParts
}

export function addressText(place: Partial<PlaceParts>) {
  const { province, city, district, street, streetNum, poiName } = place
  return [province, city, district, street, streetNum, poiName].join('')
}

/** How many milliseconds the geocoder has to answer. */
const PATIENCE = 8000

async function askGeocoder<T>(operation: 'reverse' | 'search', query: Record<string, string>): Promise<T> {
  const params = new URLSearchParams({
    format: 'jsonv2',
    addressdetails: '1',
    'accept-language': 'zh-CN',
    ...query,
  })
  const timeout = new Promise<never>((_, fail) => setTimeout(() => fail(new Error('No answer')), PATIENCE))
  const response = await Promise.race([fetch(`${geocoder}/${operation}?${params}`), timeout])
  if (!response.ok) throw new Error(`The geocoder answered ${response.status}`)
  return (await response.json()) as T
}

function asPlace({ lat, lon, name = '', address = {} }: GeocoderPlace): FoundPlace {
  const { country = '', state = '', city = '', road = '', house_number: streetNum = '' } = address
  const district = address.county ?? address.city_district ?? address.district ?? ''
  const street = (address.town ?? address.village ?? '') + road
  const parts = { country, province: state, city, district, street, streetNum }
  // The name of a region or a street is already a part of its address, and isn't repeated.
  const poiName = Object.values(parts).some((part) => part.includes(name)) ? '' : name
  return { ...toGcj02(Number(lat), Number(lon)), address: { ...parts, poiName, cityCode: '' } }
}

/** The address of a point; undefined if the service knows none. Rejects if the service can't be reached. */
export async function addressAt(point: Coordinates): Promise<PlaceParts | undefined> {
  const { latitude, longitude } = toGps(point)
  const place = await askGeocoder<GeocoderPlace>('reverse', {
    lat: String(latitude),
    lon: String(longitude),
  })
  return place.address && asPlace(place).address
}

/** Places close to `near` come first. */
export async function findPlaces(name: string, near: Coordinates): Promise<FoundPlace[]> {
  const { latitude, longitude } = toGps(near)
  // Half a degree to each side, which is some fifty kilometres.
  const viewbox = [longitude - 0.5, latitude + 0.5, longitude + 0.5, latitude - 0.5].join()
  const places = await askGeocoder<GeocoderPlace[]>('search', { q: name, viewbox, limit: '10' })
  return places.map(asPlace)
}
