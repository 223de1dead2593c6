import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings } from 'capacitor-native-settings'
import { answer, type PlaceParts } from './answers'
import { isPhone } from './device'
import { toMapCoordinates } from './mapCoordinates'
import { openSettings } from './permission'

export interface Position {
  /** GCJ-02, as the country's maps count. */
  latitude: number
  longitude: number
  /** In metres. */
  accuracy: number
  address: Partial<PlaceParts>
}

type Geocoder = (latitude: number, longitude: number) => Promise<Partial<PlaceParts> | undefined>
type PlacePicker = (from?: Position) => Promise<Position | 'cancelled'>

let geocode: Geocoder = async () => undefined
let pickPlace: PlacePicker | undefined

/** Phones know coordinates only; what lies there is asked of a service. */
export function useGeocoder(service: Geocoder) {
  geocode = service
}

/** The map on which the officer points at a place; there is none until one is given. */
export function usePlacePicker(picker: PlacePicker) {
  pickPlace = picker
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

/** Lets the officer point at a place; 'missing' where the app has no map to show. */
export async function choosePlace(from?: Position): Promise<Position | 'cancelled' | 'missing'> {
  const set = answer('place')
  if (set) return typeof set === 'string' ? set : { accuracy: 0, address: {}, ...set }
  return pickPlace ? pickPlace(from) : 'missing'
}

/** Whether the phone's location service is switched on at all. */
export async function locationServiceOn(): Promise<boolean> {
  const set = answer('location')
  if (set || !isPhone) return set !== 'off'
  try {
    await Geolocation.checkPermissions()
    return true
  } catch {
    // The phone refuses the question when the service is off.
    return false
  }
}

export function openLocationSettings() {
  return openSettings(AndroidSettings.Location)
}
