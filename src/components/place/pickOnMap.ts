import { leadToAppSettings, leadToLocationSettings } from '@/components/model/leadToSettings'
import { explainRefusal, GRANTED, REFUSED, REFUSED_FOR_GOOD } from '@/platform/permission'
import { LocationPermission, pickPlace, SERVICE_OFF, type Place } from '@/services/location'

/**
 * Lets the officer choose a place on the map; undefined if he doesn't. No map opens if the app may not read the phone's
 * position. Unless he has just refused that himself, he is told what to do about it.
 */
export async function pickOnMap(why: string): Promise<Place | undefined> {
  let permission = await LocationPermission()
  // If the location service is off, the officer is led to its switch, and may have turned it on there.
  if (permission === SERVICE_OFF && (await leadToLocationSettings())) permission = await LocationPermission()
  if (permission === REFUSED_FOR_GOOD) leadToAppSettings('开启定位服务', why)
  if (permission === REFUSED) explainRefusal('location')
  return permission === GRANTED ? pickPlace() : undefined
}
