import type { Locator, Page } from '@playwright/test'
import type { OperationInfo } from '@/api/operation'

interface Finger {
  x: number
  y: number
}

/**
 * Fingers, from touch to lift, as the browser gets them from the screen: it may scroll in place of the page.
 * They lie still for `hold` milliseconds before they move.
 */
export async function touch(page: Page, steps: Finger[][], hold = 0) {
  const session = await page.context().newCDPSession(page)
  for (const [i, fingers] of steps.entries()) {
    const touchPoints = fingers.map((finger, id) => ({ ...finger, id }))
    await session.send('Input.dispatchTouchEvent', { type: i ? 'touchMove' : 'touchStart', touchPoints })
    if (!i) await page.waitForTimeout(hold)
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** One finger that moves in small steps, as fingers do. */
export function drag(page: Page, from: Finger, by: Finger, hold = 0) {
  const steps = Array.from({ length: 13 }, (_, i) => [
    { x: from.x + (by.x * i) / 12, y: from.y + (by.y * i) / 12 },
  ])
  return touch(page, steps, hold)
}

/** One finger over something, by shares of its width and height. */
async function dragOver(page: Page, over: Locator, at: (share: number) => [x: number, y: number]) {
  const box = (await over.boundingBox())!
  const steps = Array.from({ length: 21 }, (_, i) => {
    const [x, y] = at(i / 20)
    return [{ x: box.x + box.width * x, y: box.y + box.height * y }]
  })
  return touch(page, steps)
}

/** Draws on a sheet, as a signer does. */
export const signWithFinger = (page: Page, sheet: Locator) =>
  dragOver(page, sheet, (share) => [0.3 + share * 0.4, 0.3 + 0.3 * Math.abs(Math.sin(share * 6))])

/** Uncovers what can be done with a row. */
export const swipeLeft = (page: Page, row: Locator) =>
  dragOver(page, row, (share) => [0.9 - share * 0.8, 0.5])

/** A second tap that comes when the first was answered, while the button slides away. */
export async function tapTwice(page: Page, button: Locator, { path }: OperationInfo) {
  const { x, y, width, height } = (await button.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  const answered = page.waitForResponse((response) => response.url().includes(path))
  await tap()
  await answered
  await tap()
}
