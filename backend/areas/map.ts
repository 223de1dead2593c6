import { drawTile } from '../documents/mapTile'
import { copyAt, houseAt, regionsAt, spotIn, type Spot } from '../sample/mapGrid'
import { num } from '../server/answer'
import { addRoutes } from '../server/routes'
import { fullName, regions } from './area'

/**
 * This file stands in for a map service: it draws maps, and finds places and addresses, with answers in the
 * form that Nominatim gives them. It knows the sample regions only.
 */

function placeAt(spot: Spot, withHouse = true) {
  const [state, city, county, town] = regionsAt(spot).map((one) => one.name)
  const { road, number } = houseAt(spot)
  return {
    lat: String(spot.latitude),
    lon: String(spot.longitude),
    address: {
      country: '中国',
      state,
      city,
      county,
      town,
      ...(withHouse && { road, house_number: `${number}号` }),
    },
  }
}

const MOST_PLACES = 10
/** No address has more characters. */
const LONGEST_ADDRESS = 200

/**
 * Finds places by a part of a region's name, or by a whole address with its street and house. The nearest
 * come first.
 */
function findPlaces(text: string, near: Spot) {
  // A region, then perhaps a street of two characters and 路, and the number of a house.
  const [, regionName, road, number] = /^(.*?)([^县区市镇乡]{2}路)?(\d*)号?$/.exec(text.replace(/\s/g, ''))!
  if (!regionName) return []
  // The map repeats the province all over the world; places are looked for in the copy that is in sight.
  const copy = copyAt(near)
  const distance = (spot: Spot) => Math.hypot(spot.latitude - near.latitude, spot.longitude - near.longitude)
  return regions
    .filter((one) => fullName(one.id).endsWith(regionName) || one.name.includes(regionName))
    .map((one) => spotIn(one, copy, road, Number(number)))
    .sort((a, b) => distance(a) - distance(b))
    .slice(0, MOST_PLACES)
    .map((spot) => placeAt(spot, !!road))
}

addRoutes((app) => {
  app.get<{ Params: Record<'z' | 'x' | 'y', string> }>('/stand-in/map/:z/:x/:y', async (request, reply) => {
    const { z, x, y } = request.params
    const [, row, density] = /^(\d+)(@2x)?\.png$/.exec(y) ?? []
    const zoom = Number(z)
    const column = Number(x)
    if (!row || !Number.isInteger(column) || !(zoom >= 6 && zoom <= 18)) return reply.code(404).send()
    reply.type('image/png').header('Cache-Control', 'max-age=86400')
    return drawTile(zoom, column, Number(row), density ? 2 : 1)
  })
  app.get<{ Querystring: Record<string, string> }>('/stand-in/map/reverse', async ({ query }) =>
    placeAt({ latitude: num(query.lat), longitude: num(query.lon) }),
  )
  app.get<{ Querystring: Record<string, string> }>('/stand-in/map/search', async ({ query }) => {
    const [west = 0, north = 0, east = 0, south = 0] = (query.viewbox ?? '').split(',').map(Number)
    const middle = { latitude: (north + south) / 2, longitude: (west + east) / 2 }
    return findPlaces((query.q ?? '').slice(0, LONGEST_ADDRESS), middle)
  })
})
