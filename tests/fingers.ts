import type { Locator, Page } from '@playwright/test'
import type { OperationInfo } from '@/api/operation'

interface Point {
  x: number
  y: number
}

/**
 * Touches the screen, moves and lifts the fingers: each step says where all of them are. They lie still for `hold`
 * milliseconds before they move. The browser gets them as from a real screen, so that it may scroll the page.
 */
export async function touch(page: Page, steps: Point[][], hold = 0) {
  const session = await page.context().newCDPSession(page)
  for (const [index, fingers] of steps.entries()) {
    const isFirst = index === 0
    const touchPoints = fingers.map((finger, id) => ({ ...finger, id }))
    await session.send('Input.dispatchTouchEvent', {
      type: isFirst ? 'touchStart' : 'touchMove',
      touchPoints,
    })
    if (isFirst) await page.waitForTimeout(hold)
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** Fingers move in small steps. */
export function drag(page: Page, from: Point, by: Point, hold = 0) {
  const steps = Array.from({ length: 13 }, (_, i) => [
    { x: from.x + (by.x * i) / 12, y: from.y + (by.y * i) / 12 },
  ])
  return touch(page, steps, hold)
}

/**
 * `pointAt` says where the finger is: it gets the progress of the drag, from 0 to 1, and answers the point, from [0, 0]
 * at the element's upper left corner to [1, 1] at its lower right one.
 */
async function dragOver(page: Page, element: Locator, pointAt: (progress: number) => [x: number, y: number]) {
  const box = (await element.boundingBox())!
  const steps = Array.from({ length: 21 }, (_, i) => {
    const [x, y] = pointAt(i / 20)
    return [{ x: box.x + box.width * x, y: box.y + box.height * y }]
  })
  return touch(page, steps)
}

/** Draws a few waves on a sheet, as a signer does. */
export const signWithFinger = (page: Page, sheet: Locator) =>
  dragOver(page, sheet, (progress) => [0.3 + progress * 0.4, 0.3 + 0.3 * Math.abs(Math.sin(progress * 6))])

/** Uncovers the buttons behind a row, such as the one that deletes it. */
export const swipeLeft = (page: Page, row: Locator) =>
  dragOver(page, row, (progress) => [0.9 - progress * 0.8, 0.5])

/**
 * Taps a button, and taps the same place again as soon as the operation has answered the first tap: the button may be
 * sliding away by then.
 */
export async function tapTwice(page: Page, button: Locator, { path }: OperationInfo) {
  const { x, y, width, height } = (await button.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  const answered = page.waitForResponse((response) => response.url().includes(path))
  await tap()
  await answered
  await tap()
}

export async function retype(field: Locator, text: string) {
  await field.fill('')
  await field.pressSequentially(text)
}

/** A recording takes real time. */
export async function dictate(page: Page) {
  await page.getByRole('button', { name: '长按录制语音' }).hover()
  await page.mouse.down()
  await page.waitForTimeout(1200)
  await page.mouse.up()
}
