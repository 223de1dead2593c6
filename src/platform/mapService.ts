import { geocoder } from '@/utils/appConfig'
import type { PlaceParts } from './answers'
import { toGps, toMapCoordinates, type Coordinates } from './mapCoordinates'

/** What the geocoder answers: the form that Nominatim and its kin have in common. */
interface Found {
  lat: string
  lon: string
  name?: string
  /** Missing where nothing is known. */
  address?: Record<string, string | undefined>
}

/** A place with its address; coordinates as the country's maps count. */
export interface FoundPlace extends Coordinates {
  address: PlaceParts
}

/** An address in one line; empty where there is none. */
export function addressText(place: Partial<PlaceParts>) {
  const { province, city, district, street, streetNum, poiName } = place
  return [province, city, district, street, streetNum, poiName].join('')
}

const PATIENCE = 8000

async function ask<T>(what: string, query: Record<string, string>): Promise<T> {
  const asked = new URLSearchParams({
    format: 'jsonv2',
    addressdetails: '1',
    'accept-language': 'zh-CN',
    ...query,
  })
  const late = new Promise<never>((_, fail) => setTimeout(() => fail(new Error('No answer')), PATIENCE))
  const response = await Promise.race([fetch(`${geocoder}/${what}?${asked}`), late])
  if (!response.ok) throw new Error(`The geocoder answered ${response.status}`)
  return (await response.json()) as T
}

function asPlace({ lat, lon, name = '', address = {} }: Found): FoundPlace {
  const { country = '', state = '', city = '', road = '', house_number: streetNum = '' } = address
  const district = address.county ?? address.city_district ?? address.district ?? ''
  const street = (address.town ?? address.village ?? '') + road
  const parts = { country, province: state, city, district, street, streetNum }
  // Regions and streets are found under their own names, which the address holds already.
  const poiName = Object.values(parts).some((part) => part.includes(name)) ? '' : name
  return { ...toMapCoordinates(Number(lat), Number(lon)), address: { ...parts, poiName, cityCode: '' } }
}

/** What lies at a point. Rejects when the service can't be reached. */
export async function addressAt(place: Coordinates): Promise<PlaceParts | undefined> {
  const { latitude, longitude } = toGps(place)
  const found = await ask<Found>('reverse', { lat: String(latitude), lon: String(longitude) })
  return found.address && asPlace(found).address
}

/** Places of that name, those near a point first. */
export async function findPlaces(name: string, near: Coordinates): Promise<FoundPlace[]> {
  const { latitude, longitude } = toGps(near)
  const viewbox = [longitude - 0.5, latitude + 0.5, longitude + 0.5, latitude - 0.5].join()
  return (await ask<Found[]>('search', { q: name, viewbox, limit: '10' })).map(asPlace)
}
