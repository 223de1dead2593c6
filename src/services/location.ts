import { osName } from '@/platform/device'
import { choosePlace, isLocationServiceOn, currentPosition, type Position } from '@/platform/location'
import { addressText } from '@/platform/mapService'
import {
  askPermission,
  GRANTED,
  REFUSED,
  REFUSED_FOR_GOOD,
  type PermissionAnswer,
} from '@/platform/permission'
import type { PlaceParts } from '@/platform/answers'
import { tip } from '@/utils/tipTool'
import { ensurePermission } from './permissions'

/** The location service of the whole phone is switched off, so that no app can be given a permission. */
export const SERVICE_OFF = 3

export async function LocationPermission(): Promise<PermissionAnswer | typeof SERVICE_OFF> {
  return (await isLocationServiceOn()) ? askPermission('location') : SERVICE_OFF
}

/**
 * Answers no address, in spite of its name. An iPhone asks only once, so officers who refuse there are told how to
 * allow it.
 */
export async function getAppAddress() {
  const permission = await LocationPermission()
  const isRefused = permission === REFUSED || permission === REFUSED_FOR_GOOD
  if (isRefused && osName() === 'ios') tip('为了您拍摄的照片展示准确的位置信息，请手动打开GPS')
  return permission
}

export interface Place extends PlaceParts {
  longitude: number | ''
  latitude: number | ''
  accuracy: number | ''
  /** The whole address as one text; empty if it is unknown. */
  addressAll: string
}

const nowhere: Place = {
  country: '',
  province: '',
  city: '',
  district: '',
  street: '',
  streetNum: '',
  poiName: '',
  cityCode: '',
  longitude: '',
  latitude: '',
  accuracy: '',
  addressAll: '',
}

/** Only a position of the phone has an accuracy; a place chosen on the map has none. */
function asPlace({ address, ...coordinates }: Omit<Position, 'accuracy'> & { accuracy?: number }): Place {
  return { ...nowhere, ...address, ...coordinates, addressAll: addressText(address) }
}

async function placeIfAllowed(isAllowed: boolean): Promise<Place> {
  const position = isAllowed ? await currentPosition() : undefined
  return position ? asPlace(position) : { ...nowhere }
}

/**
 * Where the officer is, with all fields empty if that can't be found out. `why` is what `ensurePermission` tells him if
 * he has refused the permission for good.
 */
export async function getAddress(why = '开启定位，帮助您更精准的定位位置') {
  return placeIfAllowed(await ensurePermission('location', { title: '开启定位服务', why }))
}

/** The same, but an officer who has refused the permission is told nothing. */
export async function getAddressQuietly() {
  return placeIfAllowed((await askPermission('location')) === GRANTED)
}

export async function pickPlace(): Promise<Place | undefined> {
  const place = await choosePlace()
  if (place === 'cancelled') return undefined
  if (place === 'failed') {
    tip('地图服务调用失败，请稍候再试')
    return undefined
  }
  return asPlace(place)
}
