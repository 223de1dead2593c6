import { commonApi } from '@/api/common'
import { defaultThemeColor } from '@/utils/appConfig'
import { readableColour } from '@/utils/readableColour'
import { storageTool } from '@/utils/storageTool'

export function applyTheme(colour: string) {
  storageTool.data.set('themeColor', colour)
  document.documentElement.style.setProperty('--theme', readableColour(colour))
}

/** The back end chooses the colour, whatever `code` it sends with it; a failed request leaves the one in use. */
export async function refreshTheme() {
  const config = await commonApi.getConfig()
  if (!config.failed) applyTheme(config.appDefaultColor || config.defaultColor || defaultThemeColor)
}
