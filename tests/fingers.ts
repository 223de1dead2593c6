import type { Page } from '@playwright/test'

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
