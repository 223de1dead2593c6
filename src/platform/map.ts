import { Capacitor } from '@capacitor/core'

/** Opens the phone's own map at a place, from where it leads there. */
export const mapAddress = (place: string) =>
  (Capacitor.getPlatform() === 'ios' ? 'maps://?q=' : 'geo:0,0?q=') + encodeURIComponent(place)
