import { Capacitor } from '@capacitor/core'
import { testAnswer } from './answers'

/** Lets the phone's own map search for an address or a name. From there the map can lead the officer to it. */
export function openPhoneMap(place: string) {
  const notedByTest = testAnswer('ledTo')
  if (notedByTest) {
    notedByTest.push(place)
    return
  }
  const mapLink = Capacitor.getPlatform() === 'ios' ? 'maps://?q=' : 'geo:0,0?q='
  location.href = mapLink + encodeURIComponent(place)
}
