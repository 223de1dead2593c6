/** Where the tiles of a sortable grid lie, and to which place a dragged tile moves. All lengths are in px. */

export const COLUMNS = 4
const GAP_X = 11
const GAP_Y = 10
/** How far the first column stands from the left edge. */
const EDGE = 1
/** In windows wider than `from`, each gap is larger by `more`. */
const WIDE = { from: 450, more: 50 }

export interface Size {
  width: number
  height: number
}
export interface Place {
  left: number
  top: number
}

const extraGap = (windowWidth: number) => (windowWidth > WIDE.from ? WIDE.more : 0)

/** The size at which a whole row of tiles fits into `room`. */
export function fittingSize({ width, height }: Size, room: number, windowWidth: number): Size {
  const gaps = (COLUMNS - 1) * (GAP_X + extraGap(windowWidth)) + EDGE
  return { width: Math.min(width, Math.floor((room - gaps) / COLUMNS)), height }
}

export function tilePlaces(count: number, { width, height }: Size, windowWidth: number): Place[] {
  const extra = extraGap(windowWidth)
  return Array.from({ length: count }, (_, index) => ({
    left: (index % COLUMNS) * (width + GAP_X + extra) + EDGE,
    top: Math.floor(index / COLUMNS) * (height + GAP_Y + extra),
  }))
}

/**
 * The index to which a tile moves when it has been dragged to `place`; undefined while it hasn't been dragged far
 * enough. `homes` are the places where the tiles lie when none is dragged.
 */
export function nextIndex(
  index: number,
  place: Place,
  homes: Place[],
  count: number,
  { width, height }: Size,
): number | undefined {
  const home = homes[index]
  const firstOfRow = index % COLUMNS === 0
  const lastOfRow = (index + 1) % COLUMNS === 0
  // One place to the right.
  if (index < count - 1 && !lastOfRow && place.left >= home.left + width + GAP_X) return index + 1
  // One place to the left, when the tile nearly covers its neighbour and is still in its row.
  const sameRow = Math.abs(place.top - home.top) < height / 3 + GAP_Y
  if (!firstOfRow && place.left < homes[index - 1].left + width / 6 && sameRow) return index - 1
  // One row down, or to the last place.
  const lastRow = Math.ceil(count / COLUMNS) - 1
  const isInLastRow = Math.floor(index / COLUMNS) === lastRow
  // The workbench holds eleven tiles at most, so only the first seven can have one below them. The eighth never moves
  // down, not even to the last place.
  const canMoveDown = index < 7 && !isInLastRow
  if (canMoveDown && place.top > home.top + height + GAP_Y) {
    return Math.min(index + COLUMNS, count - 1)
  }
  // One row up.
  if (index >= COLUMNS && place.top < home.top - height - GAP_Y) return index - COLUMNS
  return undefined
}

export function moveItem<T>(list: T[], from: number, to: number) {
  const [item] = list.splice(from, 1)
  list.splice(to, 0, item)
}
