import { onBackFromCamera } from '@/platform/camera'
import { currentAddress, topPage } from '@/stack/stack'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'
import { followLink } from './links'
import { rememberCurrentCase } from './openCase'

/** Where the officer was when he left the app, perhaps for the camera. */
const LAST_SCREEN = 'lastScreen'

interface Screen {
  address: string
  /** In front; it may have been opened from there for an answer. */
  route?: string
}

export function rememberScreen() {
  const screen: Screen = { address: currentAddress(), route: topPage.value?.route }
  storageTool.data.set(LAST_SCREEN, screen)
}

let found: { route?: string; photo: () => Promise<File> } | undefined

/**
 * If the system ended the app behind its camera, the form is opened again, with its draft and its case. To be
 * called before the first page opens, since the workbench lays down what is in hand.
 */
export function returnFromCamera() {
  const takeUpAgain = rememberCurrentCase()
  onBackFromCamera((photo) => {
    takeUpAgain()
    const { address = '', route } = storageTool.data.get<Screen>(LAST_SCREEN) ?? {}
    followLink(address)
    if (!photo) return
    found = { route, photo }
    // It belongs to no other form.
    topPage.value?.hooks.close.push(() => (found = undefined))
    tip('已找回刚才的照片，请再点一次“拍摄”')
  })
}

/** The photo that was taken for the form in front before the app ended. */
export async function recoveredPhoto(): Promise<File | undefined> {
  if (!found || found.route !== topPage.value?.route) return undefined
  const { photo } = found
  found = undefined
  return photo().catch(() => undefined)
}
