import { onBackFromCamera } from '@/platform/camera'
import { startAddress } from '@/stack/browser'
import { topPage, type OpenPage } from '@/stack/stack'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'
import { followLink } from './links'
import { noteInHand } from './openCase'

/** Where the officer was when he left the app, perhaps for the camera. */
const LAST_SCREEN = 'lastScreen'

export function noteScreen() {
  storageTool.data.set(LAST_SCREEN, startAddress())
}

let found: { form?: OpenPage; photo: () => Promise<File> } | undefined

/**
 * If the system ended the app behind its camera, the form is opened again, with its draft and its case. To be
 * called before the first page opens, since the workbench lays down what is in hand.
 */
export function returnFromCamera() {
  const takeUpAgain = noteInHand()
  onBackFromCamera((photo) => {
    takeUpAgain()
    followLink(storageTool.data.get<string>(LAST_SCREEN) ?? '')
    if (!photo) return
    const form = topPage.value
    found = { form, photo }
    // It belongs to no other form.
    form?.hooks.close.push(() => (found = undefined))
    tip('已找回刚才的照片，请再点一次“拍摄”')
  })
}

/** The photo that was taken for the form in front before the app ended. */
export async function foundPhoto(): Promise<File | undefined> {
  if (!found || found.form !== topPage.value) return undefined
  const { photo } = found
  found = undefined
  return photo().catch(() => undefined)
}
