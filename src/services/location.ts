import { osName } from '@/platform/device'
import { dial } from '@/platform/dialler'
import { choosePlace, isLocationServiceOn, currentPosition, type Position } from '@/platform/location'
import { addressText } from '@/platform/mapService'
import { askPermission, openAppSettings, explainRefusal, type PermissionAnswer } from '@/platform/permission'
import type { PlaceParts } from '@/platform/answers'
import { tip } from '@/utils/tipTool'
import { offerSettings } from './permissions'

/** 1 granted, 2 refused for good, 3 the location service is off, 0 refused for this time. */
export async function LocationPermission(): Promise<PermissionAnswer | 3> {
  return (await isLocationServiceOn()) ? askPermission('location') : 3
}

/** As above, for what needs a position at once. An iPhone asks only once, so there the officer is told. */
export async function getAppAddress() {
  const permission = await LocationPermission()
  const refused = permission === 0 || permission === 2
  if (refused && osName() === 'ios') tip('为了您拍摄的照片展示准确的位置信息，请手动打开GPS')
  return permission
}

export function goPhoneSet() {
  return openAppSettings()
}

export function callPhone(number: string) {
  dial(number)
}

export interface Place extends PlaceParts {
  longitude: number | ''
  latitude: number | ''
  accuracy: number | ''
  /** All parts joined; empty when there is no address. */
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

function asPlace({ address, ...coordinates }: Omit<Position, 'accuracy'>): Place {
  return { ...nowhere, ...address, ...coordinates, addressAll: addressText(address) }
}

/** Where the officer is. A refusal for good leads to the settings when `openSettings` says so. */
export async function getAddress(
  why = '开启定位，帮助您更精准的定位位置',
  openSettings = true,
): Promise<Place> {
  const permission = await askPermission('location')
  if (permission === 2 && openSettings) offerSettings({ title: '开启定位服务', why })
  if (permission === 0 && openSettings) explainRefusal('location')
  const found = permission === 1 ? await currentPosition() : undefined
  return found ? asPlace(found) : { ...nowhere }
}

/** Lets the officer point at a place on the map; undefined when he doesn't. */
export async function pickPlace(): Promise<Place | undefined> {
  const place = await choosePlace()
  if (place === 'failed') tip('地图服务调用失败，请稍候再试')
  return typeof place === 'string' ? undefined : asPlace(place)
}
