import type { Locator } from '@playwright/test'
import type { App } from './app'

/** A picture of one pixel. */
export const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Taps a button that asks for a photo, and chooses the picture of a sample card from the album. */
export async function photograph(app: App, button: Locator, card: string) {
  await button.click()
  const chooser = app.page.waitForEvent('filechooser')
  await app.page.getByRole('button', { name: '从相册选择' }).click()
  const picture = await (await fetch(`${app.backend}/stand-in/cards/${card}`)).arrayBuffer()
  await (await chooser).setFiles({ name: 'card.png', mimeType: 'image/png', buffer: Buffer.from(picture) })
}
