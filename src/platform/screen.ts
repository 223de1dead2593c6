import { ScreenOrientation } from '@capacitor/screen-orientation'
import { isPhone } from './device'

/** Where the device can't turn, the page itself lies on its side. */
export async function turnScreen(orientation: 'portrait' | 'landscape') {
  if (isPhone) await ScreenOrientation.lock({ orientation })
}
