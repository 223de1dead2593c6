/** Where the tiles of a sortable grid lie, and which step a dragged one takes. All in px. */

export const COLUMNS = 4
const GAP_X = 11
const GAP_Y = 10
/** Further apart on wide windows. */
const WIDE = { from: 450, more: 50 }

export interface Size {
  width: number
  height: number
}
export interface Place {
  left: number
  top: number
}

const moreOn = (windowWidth: number) => (windowWidth > WIDE.from ? WIDE.more : 0)

/** The size at which a whole row of tiles fits into `room`. */
export function fittingSize({ width, height }: Size, room: number, windowWidth: number): Size {
  const gaps = (COLUMNS - 1) * (GAP_X + moreOn(windowWidth)) + 1
  return { width: Math.min(width, Math.floor((room - gaps) / COLUMNS)), height }
}

export function slots(count: number, { width, height }: Size, windowWidth: number): Place[] {
  const more = moreOn(windowWidth)
  return Array.from({ length: count + 1 }, (_, k) => ({
    left: (k % COLUMNS) * (width + GAP_X + more) + 1,
    top: Math.floor(k / COLUMNS) * (height + GAP_Y + more),
  }))
}

/** The index to which the tile at `i` moves when it has been dragged to `at`; undefined for none yet. */
export function nextIndex(
  i: number,
  at: Place,
  homes: Place[],
  count: number,
  { width, height }: Size,
): number | undefined {
  const home = homes[i]
  const firstOfRow = i % COLUMNS === 0
  const lastOfRow = (i + 1) % COLUMNS === 0
  if (i < count - 1 && !lastOfRow && at.left >= home.left + width + GAP_X) return i + 1
  const sameRow = Math.abs(at.top - home.top) < height / 3 + GAP_Y
  if (!firstOfRow && at.left < homes[i - 1].left + width / 6 && sameRow) return i - 1
  const lastRow = Math.ceil(count / COLUMNS) - 1
  // The eighth place never moves down: the workbench holds three rows at most.
  if (Math.floor(i / COLUMNS) < lastRow && i < 7 && at.top > home.top + height + GAP_Y) {
    return Math.min(i + COLUMNS, count - 1)
  }
  if (i >= COLUMNS && at.top < home.top - height - GAP_Y) return i - COLUMNS
  return undefined
}

/** Sideways the two change places; up and down the others move up. Changes the list itself. */
export function moveItem<T>(list: T[], from: number, to: number) {
  if (Math.abs(from - to) === 1) [list[from], list[to]] = [list[to], list[from]]
  else list.splice(to, 0, ...list.splice(from, 1))
}
