import { leadToAppSettings, leadToLocationSettings } from '@/components/model/leadToSettings'
import { explainRefusal } from '@/platform/permission'
import { LocationPermission, pickPlace, type Place } from '@/services/location'

/** Lets the officer point at a place on the map; undefined when he doesn't. What stands in the way, he reads. */
export async function pickOnMap(why: string): Promise<Place | undefined> {
  let permission = await LocationPermission()
  // He may have switched it on by now.
  if (permission === 3 && (await leadToLocationSettings())) permission = await LocationPermission()
  if (permission === 2) leadToAppSettings('开启定位服务', why)
  if (permission === 0) explainRefusal('location')
  return permission === 1 ? pickPlace() : undefined
}
