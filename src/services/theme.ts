import { commonApi } from '@/api/common'
import { defaultThemeColor } from '@/utils/appConfig'
import { readableColour } from '@/utils/readableColour'
import { storageTool } from '@/utils/storageTool'

/** Nothing here reads the stored colour. */
export function applyTheme(colour: string) {
  storageTool.data.set('themeColor', colour)
  document.documentElement.style.setProperty('--theme', readableColour(colour))
}

/**
 * Takes the colour that the back end has chosen, whatever `code` the answer has. If the request fails, nothing
 * changes.
 */
export async function refreshTheme() {
  const config = await commonApi.getConfig()
  if (!config.failed) applyTheme(config.appDefaultColor || config.defaultColor || defaultThemeColor)
}
