import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings } from 'capacitor-native-settings'
import { testAnswer, type PlaceParts } from './answers'
import { isPhone } from './device'
import { askLayer } from './layer'
import { toGcj02, type Coordinates } from './mapCoordinates'
import { addressAt, type FoundPlace } from './mapService'
import { openSettings } from './permission'

/** A position in GCJ-02, the coordinates of the country's maps. */
export interface Position extends Coordinates {
  /** How far the true position may lie away, in metres. */
  accuracy: number
  address: Partial<PlaceParts>
}

interface PhonePosition extends Coordinates {
  accuracy: number
  /** Only a test sets it. */
  address?: Partial<PlaceParts>
}

/** Where the phone is. If it doesn't know, this rejects; in a test it is undefined instead. */
async function readCoordinates(): Promise<PhonePosition | undefined> {
  const preset = testAnswer('location')
  // A text says why there is no position, such as "refused".
  if (typeof preset === 'string') return undefined
  if (preset) return { accuracy: 10, ...preset }
  const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 15_000 })
  return { ...toGcj02(coords.latitude, coords.longitude), accuracy: coords.accuracy }
}

/** Where the phone is; undefined if it doesn't know. Without a network the address is empty. */
export async function currentPosition(): Promise<Position | undefined> {
  const here = await readCoordinates().catch(() => undefined)
  if (!here) return undefined
  const address = here.address ?? (await addressAt(here).catch(() => undefined))
  return { ...here, address: address ?? {} }
}

/** Answers 'failed' if the map can't be loaded. */
export async function choosePlace(): Promise<FoundPlace | 'cancelled' | 'failed'> {
  const preset = testAnswer('place')
  if (preset) return preset
  try {
    const { default: MapLayer } = await import('./MapLayer.vue')
    return await askLayer<FoundPlace | 'cancelled'>(MapLayer, 'cancelled')
  } catch {
    return 'failed'
  }
}

export async function isLocationServiceOn(): Promise<boolean> {
  const preset = testAnswer('location')
  if (preset) return preset !== 'off'
  // A browser doesn't say, so the service counts as on.
  if (!isPhone) return true
  try {
    await Geolocation.checkPermissions()
    return true
  } catch {
    // As long as the service is off, the phone refuses to answer which permissions the app has.
    return false
  }
}

/** An iPhone opens the settings of this app instead, and a browser only tells the officer where to look. */
export function openLocationSettings() {
  return openSettings(AndroidSettings.Location)
}
