import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings } from 'capacitor-native-settings'
import { testAnswer, type PlaceParts } from './answers'
import { isPhone } from './device'
import { askLayer } from './layer'
import { toMapCoordinates, type Coordinates } from './mapCoordinates'
import { addressAt, type FoundPlace } from './mapService'
import { openSettings } from './permission'

/** Coordinates are GCJ-02, as the country's maps count. */
export interface Position extends Coordinates {
  /** In metres. */
  accuracy: number
  address: Partial<PlaceParts>
}

async function coordinates() {
  const set = testAnswer('location')
  if (typeof set === 'string') return undefined
  if (set) return { accuracy: 10, ...set }
  const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 15_000 })
  return { ...toMapCoordinates(coords.latitude, coords.longitude), accuracy: coords.accuracy }
}

/** Undefined when the place can't be determined. Without a network it has no address. */
export async function currentPosition(): Promise<Position | undefined> {
  const here: (Coordinates & { accuracy: number; address?: Partial<PlaceParts> }) | undefined =
    await coordinates().catch(() => undefined)
  if (!here) return undefined
  return { ...here, address: here.address ?? (await addressAt(here).catch(() => undefined)) ?? {} }
}

/** Lets the officer point at a place on the map; 'failed' when there is none to show. */
export async function choosePlace(): Promise<FoundPlace | 'cancelled' | 'failed'> {
  const set = testAnswer('place')
  if (set) return set
  try {
    const { default: MapLayer } = await import('./MapLayer.vue')
    return await askLayer<FoundPlace | 'cancelled'>(MapLayer, 'cancelled')
  } catch {
    return 'failed'
  }
}

/** Whether the phone's location service is switched on at all. */
export async function isLocationServiceOn(): Promise<boolean> {
  const set = testAnswer('location')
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
