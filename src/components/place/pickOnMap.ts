import { leadToAppSettings, leadToLocationSettings } from '@/components/model/leadToSettings'
import { explainRefusal } from '@/platform/permission'
import { LocationPermission, pickPlace, type Place } from '@/services/location'

/**
 * Lets the officer choose a place on the map; undefined if he doesn't. If the app may not read the phone's position, he
 * is told so, and no map opens. `LocationPermission()` explains the numbers.
 */
export async function pickOnMap(why: string): Promise<Place | undefined> {
  let permission = await LocationPermission()
  // The officer may have switched the location service on.
  if (permission === 3 && (await leadToLocationSettings())) permission = await LocationPermission()
  if (permission === 2) leadToAppSettings('开启定位服务', why)
  if (permission === 0) explainRefusal('location')
  return permission === 1 ? pickPlace() : undefined
}
