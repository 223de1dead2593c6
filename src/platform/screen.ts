import { Keyboard } from '@capacitor/keyboard'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { StatusBar } from '@capacitor/status-bar'
import { isPhone, osName } from './device'

/**
 * Turns the screen; false if the device can't do that. The styles of `PageStack` then draw a landscape page on its
 * side.
 */
export async function turnScreen(orientation: 'portrait' | 'landscape'): Promise<boolean> {
  try {
    await ScreenOrientation.lock({ orientation })
    return true
  } catch {
    return false
  }
}

/**
 * Shows the app with or without the bars around it; false if a browser refuses, as it does unless the officer just
 * tapped.
 */
export async function setFullScreen(on: boolean): Promise<boolean> {
  try {
    if (isPhone && on) await StatusBar.hide()
    else if (isPhone) await StatusBar.show()
    else if (on) await document.documentElement.requestFullscreen()
    else if (document.fullscreenElement) await document.exitFullscreen()
    return true
  } catch {
    return false
  }
}

/** Shows the bar with "完成" above an iPhone's keyboard. Its number pad has no other key that closes it. */
export function showKeyboardBar() {
  if (isPhone && osName() === 'ios') Keyboard.setAccessoryBarVisible({ isVisible: true })
}
