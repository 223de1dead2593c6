import type { Locator, Page } from '@playwright/test'
import type { App } from './app'

/** A picture of one pixel. */
export const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/**
 * Taps a button that asks for a photo, and chooses a picture from the album. `sample` is the id of a card or text that
 * the local back end can recognise.
 */
export async function photographSample(app: App, button: Locator, sample: string) {
  await button.click()
  const chooser = app.page.waitForEvent('filechooser')
  await app.page.getByRole('button', { name: '从相册选择' }).click()
  const picture = await (await fetch(`${app.backend}/stand-in/cards/${sample}`)).arrayBuffer()
  await (await chooser).setFiles({ name: 'sample.png', mimeType: 'image/png', buffer: Buffer.from(picture) })
}

export const countWaitingPhotos = (page: Page) =>
  page.evaluate(async () => {
    const opening = indexedDB.open('waitingPhotos', 1)
    await new Promise((opened) => (opening.onsuccess = opened))
    const database = opening.result
    const counting = database.transaction('photos').objectStore('photos').count()
    await new Promise((counted) => (counting.onsuccess = counted))
    database.close()
    return counting.result
  })
