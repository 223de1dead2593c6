import { areaApi, type Area, type Division } from '@/api/area'
import { addressWithAreaNames, withAreaNames } from '@/rules/checkObject'
import { answer } from '../server/answer'
import type { Account } from './accounts'

/** An invented province; no real one has its codes. Every county has the same four towns. */
const PROVINCE = '禾川省'
const cities: Record<string, string[]> = {
  青穗市: ['东篱区', '西畴区', '麦溪县', '稻香县', '南陌县'],
  白溪市: ['临泉区', '桑柘县', '芦洲县', '云畦县'],
  临禾市: ['北垄区', '杏川县', '棠梨县', '黍丘市'],
  金垭市: ['石渠区', '柿林县', '粟阳县'],
}
const towns = ['城关镇', '新畦镇', '柳塘乡', '高粱坪乡']

export interface Region extends Area {
  /** The same as its code. */
  id: string
  /** "1" province, "2" city, "3" county, "4" township. */
  type: string
  parentId: string
}

function newRegion(id: string, name: string, type: string, parentId: string): Region {
  return { id, code: id, name, type, parentId }
}

export const PROVINCE_ID = '690000'

export const regions: Region[] = [
  newRegion(PROVINCE_ID, PROVINCE, '1', 'root'),
  ...Object.entries(cities).flatMap(([city, counties], cityIndex) => {
    const cityPrefix = `690${cityIndex + 1}`
    const cityId = `${cityPrefix}00`
    return [
      newRegion(cityId, city, '2', PROVINCE_ID),
      ...counties.flatMap((county, countyIndex) => {
        const countyId = cityPrefix + String(countyIndex + 1).padStart(2, '0')
        return [
          newRegion(countyId, county, '3', cityId),
          ...towns.map((town, townIndex) => {
            const townId = countyId + String(townIndex + 1).padStart(3, '0')
            return newRegion(townId, town, '4', countyId)
          }),
        ]
      }),
    ]
  }),
]

const byId = new Map(regions.map((one) => [one.id, one]))

export function regionOf(id: string | undefined) {
  return byId.get(id ?? '')
}

export function childrenOf(parentId: string) {
  return regions.filter((one) => one.parentId === parentId)
}

/** The regions from the province down to the one with that id; none for an unknown id. */
export function chainOf(id: string | undefined): Region[] {
  const region = regionOf(id)
  return region ? [...chainOf(region.parentId), region] : []
}

/** The region's name behind those of its province, city and county. */
export function fullName(id: string | undefined) {
  return chainOf(id)
    .map((one) => one.name)
    .join('')
}

const namesOf = (regionId: string | undefined) => chainOf(regionId).map((one) => one.name)

/**
 * An address with the names of its province, city, county and town in front. If it begins with one of these already,
 * only those above that one are added.
 */
export const wholeAddress = (regionId: string | undefined, address: string | undefined) =>
  addressWithAreaNames(namesOf(regionId), address)

/** The party's `area` is the id of its region. */
export const withWholeAddress = <P extends { area?: string; unitAddress?: string; personAddress?: string }>(
  party: P,
): P => withAreaNames(namesOf(party.area), party)

/** Whether a region lies in another, or is it. */
export function liesIn(id: string | undefined, outer: string) {
  return chainOf(id).some((one) => one.id === outer)
}

/**
 * How many check objects lie in a region, of those that the officer's unit looks after. `checkObject.ts` sets
 * this function when it is loaded, because it needs the regions itself.
 */
let countObjects = (_regionId: string, _user: Account, _lawTypeCode?: string) => 0
export function setObjectCounter(count: typeof countObjects) {
  countObjects = count
}

/**
 * A region as some operations answer it: they count the nation as the first level, so that a province has
 * type "2" instead of "1".
 */
export const withNationAsFirstLevel = ({ id, code, name, type }: Region) => ({
  id,
  code,
  name,
  type: String(Number(type) + 1),
})
/** A region as other operations answer it, whose fields begin with the initials of 行政区划 (administrative division). */
const asDivision = ({ id, name, type }: Region): Division => ({
  xzqhid: id,
  xzqhbm: id,
  xzqhmc: name,
  xzqhjb: type,
})

answer(areaApi.listByParentId, ({ params, user }) =>
  childrenOf(params.parentId).map(({ parentId: _, ...region }) => ({
    ...region,
    checkObjectCount: countObjects(region.id, user, params.lawTypeCode),
  })),
)
answer(areaApi.listByParentIdTwo, ({ params }) => childrenOf(params.parentId).map(withNationAsFirstLevel))
answer(areaApi.listByAreaId, ({ params }) => chainOf(params.areaId).map(withNationAsFirstLevel))
answer(areaApi.getXzqhDataBySjxzqhid, ({ params }) => childrenOf(params.sjxzqhid).map(asDivision))
answer(areaApi.listByAreaIdNew, ({ params }) => chainOf(params.xzqhid).map(asDivision))
