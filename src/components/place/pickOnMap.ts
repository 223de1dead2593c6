import { leadToAppSettings, leadToLocationSettings } from '@/components/model/leadToSettings'
import { tellIfHttpsOrPrecisionIsMissing, GRANTED, REFUSED, REFUSED_FOR_GOOD } from '@/platform/permission'
import { LocationPermission, pickPlace, SERVICE_OFF, type Place } from '@/services/location'

/**
 * Lets the officer choose a place on the map; undefined if he doesn't. No map opens if the app may not read the phone's
 * position. If he has refused that for good, he reads `why` the app asks, and is led to the settings.
 */
export async function pickOnMap(why: string): Promise<Place | undefined> {
  let permission = await LocationPermission()
  if (permission === SERVICE_OFF) {
    const goesToSettings = await leadToLocationSettings()
    // This doesn't wait until he comes back from the settings: if he switches the service on there, he has to tap
    // again. But he may have switched it on already, before he answered the question.
    if (goesToSettings) permission = await LocationPermission()
  }
  if (permission === REFUSED_FOR_GOOD) leadToAppSettings('开启定位服务', why)
  if (permission === REFUSED) tellIfHttpsOrPrecisionIsMissing('location')
  return permission === GRANTED ? pickPlace() : undefined
}
