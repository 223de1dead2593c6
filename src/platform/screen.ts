import { ScreenOrientation } from '@capacitor/screen-orientation'
import { StatusBar } from '@capacitor/status-bar'
import { isPhone } from './device'

/** False where the device can't turn by itself: the page then lies on its side. */
export async function turnScreen(orientation: 'portrait' | 'landscape'): Promise<boolean> {
  try {
    await ScreenOrientation.lock({ orientation })
    return true
  } catch {
    return false
  }
}

/** False where the browser doesn't allow it, as it does only right after a tap. */
export async function fullScreen(on: boolean): Promise<boolean> {
  try {
    if (isPhone) await (on ? StatusBar.hide() : StatusBar.show())
    else if (on) await document.documentElement.requestFullscreen()
    else if (document.fullscreenElement) await document.exitFullscreen()
    return true
  } catch {
    return false
  }
}
