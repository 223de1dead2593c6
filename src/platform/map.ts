import { Capacitor } from '@capacitor/core'
import { testAnswer } from './answers'

/** Opens the phone's own map at an address. From there the map can lead the officer to it. */
export function openPhoneMap(address: string) {
  const notedByTest = testAnswer('ledTo')
  if (notedByTest) {
    notedByTest.push(address)
    return
  }
  const mapLink = Capacitor.getPlatform() === 'ios' ? 'maps://?q=' : 'geo:0,0?q='
  location.href = mapLink + encodeURIComponent(address)
}
