import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas'
import { childrenOf, PROVINCE_ID, type Region } from '../areas/area'
import { boxOf, copiesIn, STREET_DISTANCE, streetName, type Box } from '../sample/mapGrid'
import { font } from './pictures'

/** The width and the height of a square of the map, in pixels. */
const SIZE = 256
const FIRST_ZOOM_WITH_STREETS = 14
const groundColours = ['#eef3e2', '#f5f0e1', '#e8f1ec', '#f3ece6', '#ebeef5']

// Map services show the world as one square. These functions convert degrees to a place on it, from 0 at its western or
// northern edge to 1, and back.
const across = (longitude: number) => (longitude + 180) / 360
const down = (latitude: number) => {
  const sine = Math.sin((latitude * Math.PI) / 180)
  return 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)
}
const longitudeAt = (x: number) => x * 360 - 180
const latitudeAt = (y: number) => (Math.atan(Math.sinh(Math.PI * (1 - 2 * y))) * 180) / Math.PI

/**
 * The closer the map, the smaller the regions that it draws: cities (2), counties (3) or townships (4).
 */
function levelAt(zoom: number) {
  if (zoom < 8) return 2
  return zoom < 10 ? 3 : 4
}

/** Chooses the colour of a region's ground. Most regions beside each other have different sums. */
const digitSum = (id: string) => [...id].reduce((sum, digit) => sum + Number(digit), 0)

function regionsOf(level: number, parent = PROVINCE_ID): Region[] {
  const inside = childrenOf(parent)
  return Number(inside[0]?.type) === level ? inside : inside.flatMap((one) => regionsOf(level, one.id))
}

/**
 * One square of the map that stands in for a map service, drawn from the sample regions. At each `zoom` the world has
 * twice as many squares in a row as before. `x` counts them from the west, `y` from the north. `density` is 2 for a
 * sharp screen, which needs a picture of twice as many pixels.
 */
export function drawTile(zoom: number, x: number, y: number, density: number) {
  const canvas = createCanvas(SIZE * density, SIZE * density)
  const pen = canvas.getContext('2d')
  pen.scale(density, density)
  const squaresInRow = 2 ** zoom
  // Where a degree lies in the picture, in pixels from its left and from its top edge.
  const left = (longitude: number) => (across(longitude) * squaresInRow - x) * SIZE
  const top = (latitude: number) => (down(latitude) * squaresInRow - y) * SIZE
  const shownBox: Box = {
    west: longitudeAt(x / squaresInRow),
    east: longitudeAt((x + 1) / squaresInRow),
    north: latitudeAt(y / squaresInRow),
    south: latitudeAt((y + 1) / squaresInRow),
  }
  pen.fillStyle = groundColours[0]
  pen.fillRect(0, 0, SIZE, SIZE)
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'

  for (const region of visibleRegions(zoom, shownBox)) {
    const [west, north, east, south] = [
      left(region.box.west),
      top(region.box.north),
      left(region.box.east),
      top(region.box.south),
    ]
    pen.fillStyle = groundColours[digitSum(region.id) % groundColours.length]
    pen.fillRect(west, north, east - west, south - north)
    pen.strokeStyle = '#b9c2a5'
    pen.strokeRect(west, north, east - west, south - north)
    label(pen, region.name, (west + east) / 2, (north + south) / 2, 14, '#566072')
  }
  const writeNote = (noteX: number, noteY: number) => label(pen, '示意地图', noteX, noteY, 10, '#8a93a3')
  if (zoom < FIRST_ZOOM_WITH_STREETS) writeNote(SIZE / 2, SIZE - 10)
  else {
    drawStreets(pen, shownBox, left, top)
    // The note stands in the middle of a block, clear of the streets' names. If the block is larger than the picture,
    // the note may lie outside of it, and is seen in a picture beside this one.
    const middleOfBlock = (from: number, to: number) =>
      (Math.floor((from + to) / 2 / STREET_DISTANCE) + 0.5) * STREET_DISTANCE
    writeNote(
      left(middleOfBlock(shownBox.west, shownBox.east)),
      top(middleOfBlock(shownBox.south, shownBox.north)),
    )
  }
  return canvas.toBuffer('image/png')
}

/**
 * Regions whose ground or name reaches into the picture. The map shows copies of the sample province side by side, so
 * that there is something to see everywhere.
 */
function visibleRegions(zoom: number, shownBox: Box) {
  // A name may be wider than the ground of its region.
  const roomForNames = (shownBox.east - shownBox.west) / 4
  const searchedBox = {
    west: shownBox.west - roomForNames,
    east: shownBox.east + roomForNames,
    south: shownBox.south - roomForNames,
    north: shownBox.north + roomForNames,
  }
  return copiesIn(searchedBox).flatMap((copy) =>
    regionsOf(levelAt(zoom))
      .map((region) => ({ id: region.id, name: region.name, box: boxOf(region, copy) }))
      .filter(({ box }) => overlap(box, searchedBox)),
  )
}

const overlap = (one: Box, other: Box) =>
  one.west < other.east && one.east > other.west && one.south < other.north && one.north > other.south

function drawStreets(
  pen: SKRSContext2D,
  shownBox: Box,
  left: (longitude: number) => number,
  top: (latitude: number) => number,
) {
  /** The numbers of the streets between two degrees. */
  const streetNumbers = (from: number, to: number) => {
    const first = Math.floor(from / STREET_DISTANCE)
    return Array.from({ length: Math.ceil(to / STREET_DISTANCE) - first + 1 }, (_, i) => first + i)
  }
  pen.strokeStyle = '#fff'
  pen.lineWidth = 7
  for (const column of streetNumbers(shownBox.west, shownBox.east))
    line(pen, [left(column * STREET_DISTANCE), 0], [0, SIZE])
  pen.lineWidth = 13
  for (const row of streetNumbers(shownBox.south, shownBox.north)) {
    const y = top(row * STREET_DISTANCE)
    line(pen, [0, y], [SIZE, 0])
    label(pen, streetName(row), SIZE / 2, y, 11, '#566072')
  }
}

/** Draws a line from a point to another one, which lies so far to the right and below. */
function line(pen: SKRSContext2D, [x, y]: [number, number], [right, below]: [number, number]) {
  pen.beginPath()
  pen.moveTo(x, y)
  pen.lineTo(x + right, y + below)
  pen.stroke()
}

function label(pen: SKRSContext2D, text: string, x: number, y: number, size: number, colour: string) {
  pen.font = font(size)
  pen.fillStyle = colour
  pen.fillText(text, x, y)
}
