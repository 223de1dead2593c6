export interface Point {
  x: number
  y: number
}

/** The middle of all fingers, and how far two of them lie apart; 0 for one. */
export function pinchOf(fingers: Map<number, Point>) {
  const [a, b = a] = [...fingers.values()]
  return { distance: Math.hypot(a.x - b.x, a.y - b.y), x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 }
}

/** By how much an element is turned on the screen, with all that it lies in. Fingers are not. */
export function angleOf(element: Element | null) {
  let angle = 0
  for (let one = element; one; one = one.parentElement) {
    const { a, b } = new DOMMatrix(getComputedStyle(one).transform)
    angle += Math.atan2(b, a)
  }
  return angle
}

/** Where a finger is, counted from the element's own corner. */
export function placeIn(
  element: HTMLElement,
  { clientX, clientY }: { clientX: number; clientY: number },
  angle: number,
): Point {
  const { left, top, width, height } = element.getBoundingClientRect()
  const [dx, dy] = [clientX - left - width / 2, clientY - top - height / 2]
  const [cos, sin] = [Math.cos(-angle), Math.sin(-angle)]
  return {
    x: dx * cos - dy * sin + element.offsetWidth / 2,
    y: dx * sin + dy * cos + element.offsetHeight / 2,
  }
}
