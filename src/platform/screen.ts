import { Keyboard } from '@capacitor/keyboard'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { StatusBar } from '@capacitor/status-bar'
import { isPhone, osName } from './device'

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
export async function setFullScreen(on: boolean): Promise<boolean> {
  try {
    if (isPhone) await (on ? StatusBar.hide() : StatusBar.show())
    else if (on) await document.documentElement.requestFullscreen()
    else if (document.fullscreenElement) await document.exitFullscreen()
    return true
  } catch {
    return false
  }
}

/** An iPhone's number pad has no key that closes it: "完成" stands on a bar above, which apps hide at first. */
export function showKeyboardBar() {
  if (isPhone && osName() === 'ios') Keyboard.setAccessoryBarVisible({ isVisible: true })
}
