import { onBackFromCamera } from '@/platform/camera'
import { currentAddress, topPage } from '@/stack/stack'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'
import { followLink } from './links'
import { rememberCurrentCase } from './openCase'

/** The storage key of the screen that was open when the officer last left the app, perhaps for the camera. */
const LAST_SCREEN = 'lastScreen'

interface Screen {
  /** Where the app can start again. */
  address: string
  /** The route of the top page. If that page was opened by `choose()`, the address names a page below it. */
  route?: string
}

/** Called whenever the officer leaves the app. */
export function rememberScreen() {
  const screen: Screen = { address: currentAddress(), route: topPage.value?.route }
  storageTool.data.set(LAST_SCREEN, screen)
}

/** A photo that was taken before the app ended, for the form on the page `route`. */
let recovered: { route?: string; photo: () => Promise<File> } | undefined

/**
 * Phones may end the app while the officer takes a photo, and start it again when he comes back. Then his form is
 * opened again, with its draft and its case. This has to be called before the first page opens, because the workbench
 * forgets which case was open.
 */
export function prepareReturnFromCamera() {
  const reopenCase = rememberCurrentCase()
  onBackFromCamera((photo) => {
    reopenCase()
    const { address = '', route } = storageTool.data.get<Screen>(LAST_SCREEN) ?? {}
    followLink(address)
    if (!photo) return
    recovered = { route, photo }
    // A form that was opened by `choose()` isn't open again yet: the officer opens it from this page. Until this
    // page closes, the photo waits for the form.
    topPage.value?.hooks.close.push(() => (recovered = undefined))
    tip('已找回刚才的照片，请再点一次“拍摄”')
  })
}

/** The photo that the officer took for the top page before the app ended, if any. It is handed out once. */
export async function recoveredPhoto(): Promise<File | undefined> {
  if (!recovered || recovered.route !== topPage.value?.route) return undefined
  const { photo } = recovered
  recovered = undefined
  return photo().catch(() => undefined)
}
