import { Capacitor } from '@capacitor/core'
import { testAnswer } from './answers'

/** Opens the phone's own map at a place, from where it leads there. */
export function openPhoneMap(place: string) {
  const noted = testAnswer('ledTo')
  if (noted) return void noted.push(place)
  location.href =
    (Capacitor.getPlatform() === 'ios' ? 'maps://?q=' : 'geo:0,0?q=') + encodeURIComponent(place)
}
