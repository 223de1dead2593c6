export interface Point {
  x: number
  y: number
}

/** The middle between two fingers and their distance. For one finger, its own place and 0. */
export function pinchOf(fingers: Map<number, Point>) {
  const [first, second = first] = [...fingers.values()]
  return {
    distance: Math.hypot(first.x - second.x, first.y - second.y),
    x: (first.x + second.x) / 2,
    y: (first.y + second.y) / 2,
  }
}

/**
 * The angle by which an element is turned on the screen, in radians. On phones that don't turn themselves,
 * whole pages are turned; the places of fingers still count from the corner of the screen.
 */
export function angleOf(element: Element | null) {
  let angle = 0
  for (let ancestor = element; ancestor; ancestor = ancestor.parentElement) {
    const { a, b } = new DOMMatrix(getComputedStyle(ancestor).transform)
    angle += Math.atan2(b, a)
  }
  return angle
}

/**
 * The place of a finger, counted from the element's own top left corner. `angle` is the element's `angleOf`.
 */
export function placeIn(
  element: HTMLElement,
  { clientX, clientY }: { clientX: number; clientY: number },
  angle: number,
): Point {
  const { left, top, width, height } = element.getBoundingClientRect()
  // Only the middle of an element lies in the same place whether the element is turned or not.
  const fromMiddleX = clientX - left - width / 2
  const fromMiddleY = clientY - top - height / 2
  const cos = Math.cos(-angle)
  const sin = Math.sin(-angle)
  return {
    x: fromMiddleX * cos - fromMiddleY * sin + element.offsetWidth / 2,
    y: fromMiddleX * sin + fromMiddleY * cos + element.offsetHeight / 2,
  }
}
