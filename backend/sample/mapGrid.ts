import { childrenOf, PROVINCE_ID, regionOf, type Region } from '../areas/area'

/** Degrees. */
export interface Box {
  west: number
  south: number
  east: number
  north: number
}

export interface Spot {
  latitude: number
  longitude: number
}

/** A copy of the province, named by its distance from the first one, in degrees. */
interface Copy {
  latitude: number
  longitude: number
}

/** Where the invented province lies. Its map goes on in copies, so that it answers wherever one tries it. */
const HOME: Box = { west: 104, south: 31, east: 107, north: 33.4 }
const width = HOME.east - HOME.west
const height = HOME.north - HOME.south

function divide(box: Box, count: number): Box[] {
  const columns = Math.ceil(Math.sqrt(count))
  const rows = Math.ceil(count / columns)
  return Array.from({ length: count }, (_, i) => {
    const row = Math.floor(i / columns)
    const inRow = Math.min(columns, count - row * columns)
    const x = (box.east - box.west) / inRow
    const y = (box.north - box.south) / rows
    const west = box.west + (i % columns) * x
    const north = box.north - row * y
    return { west, north, east: west + x, south: north - y }
  })
}

/** The box of each region in the first copy of the province, by the region's id. */
const boxes = new Map<string, Box>()

/** Gives a region its box, and each region inside it a part of that box. */
function placeRegion(region: Region, box: Box) {
  boxes.set(region.id, box)
  const inside = childrenOf(region.id)
  divide(box, inside.length).forEach((part, i) => placeRegion(inside[i], part))
}

placeRegion(regionOf(PROVINCE_ID)!, HOME)

const isInside = (box: Box, { latitude, longitude }: Spot) =>
  longitude >= box.west && longitude < box.east && latitude >= box.south && latitude < box.north

export function copyAt({ latitude, longitude }: Spot): Copy {
  return {
    latitude: Math.floor((latitude - HOME.south) / height) * height,
    longitude: Math.floor((longitude - HOME.west) / width) * width,
  }
}

export function copiesIn({ west, south, east, north }: Box): Copy[] {
  const first = copyAt({ latitude: south, longitude: west })
  const last = copyAt({ latitude: north, longitude: east })
  const count = (from: number, to: number, size: number) => Math.round((to - from) / size) + 1
  return Array.from({ length: count(first.latitude, last.latitude, height) }, (_, row) =>
    Array.from({ length: count(first.longitude, last.longitude, width) }, (_, column) => ({
      latitude: first.latitude + row * height,
      longitude: first.longitude + column * width,
    })),
  ).flat()
}

function spotInFirstCopy(spot: Spot): Spot {
  const copy = copyAt(spot)
  return { latitude: spot.latitude - copy.latitude, longitude: spot.longitude - copy.longitude }
}

export function boxOf(region: Region, copy: Copy): Box {
  const { west, east, south, north } = boxes.get(region.id)!
  const { latitude, longitude } = copy
  return { west: west + longitude, east: east + longitude, south: south + latitude, north: north + latitude }
}

/** The province comes first, the township last. */
export function regionsAt(spot: Spot): Region[] {
  const home = spotInFirstCopy(spot)
  const chain: Region[] = []
  for (let next = regionOf(PROVINCE_ID); next;) {
    chain.push(next)
    next = childrenOf(next.id).find((one) => isInside(boxes.get(one.id)!, home))
  }
  return chain
}

const names = ['兴农路', '稻香路', '麦浪路', '清渠路', '茶山路', '果园路', '集贤路', '春耕路']

/** Named streets run from west to east. Both distances are in degrees: between two streets, and between two houses. */
export const STREET_DISTANCE = 0.004
const HOUSE_WIDTH = 0.0002

export const streetName = (row: number) => names[((row % names.length) + names.length) % names.length]

/** Houses are counted from the western end of their township. */
export function houseAt(spot: Spot) {
  const town = boxOf(regionsAt(spot).at(-1)!, copyAt(spot))
  return {
    road: streetName(Math.round(spot.latitude / STREET_DISTANCE)),
    number: Math.floor((spot.longitude - town.west) / HOUSE_WIDTH) + 1,
  }
}

/**
 * The spot on the street nearest to the middle of a region, or a house in the region. Of several streets with that
 * name, the next one north of the middle counts.
 */
export function spotIn(region: Region, copy: Copy, road = '', number = 0): Spot {
  const { west, east, south, north } = boxOf(region, copy)
  const middleRow = Math.round((south + north) / 2 / STREET_DISTANCE)
  /** By how many streets the named one lies north of the middle; -1 if no street has that name. */
  const rowsNorth = names.findIndex((_, i) => streetName(middleRow + i) === road)
  return {
    latitude: (middleRow + Math.max(rowsNorth, 0)) * STREET_DISTANCE,
    longitude: number ? west + (number - 0.5) * HOUSE_WIDTH : (west + east) / 2,
  }
}

/**
 * The distance from a spot to the middle of a region, rounded to a hundred metres. A degree of latitude has 111
 * kilometres, and one of longitude 94 where the province lies.
 */
export function kilometresTo(regionId: string, spot: Spot) {
  const there = spotIn(regionOf(regionId)!, copyAt(spot))
  const north = (there.latitude - spot.latitude) * 111
  const east = (there.longitude - spot.longitude) * 94
  return Math.round(Math.hypot(north, east) * 10) / 10
}
