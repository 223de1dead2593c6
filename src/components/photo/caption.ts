import dayjs from 'dayjs'
import type { PhotoCaption } from '@/api/file'
import { addressAt, addressText } from '@/platform/mapService'
import { photoOrigin } from '@/platform/photoOrigin'
import type { Place } from '@/services/location'
import type { PhotoFacts } from '@/services/waitingPhotos'
import { getCurDateFullTime } from '@/utils/dates'

export type Spot = Pick<Place, 'longitude' | 'latitude' | 'addressAll'>

/**
 * Time and place of a photo that was just taken. If the record that gets the photo has a time of today (`formTime`),
 * the photo bears that one, else the present time.
 */
export function freshFacts({ longitude, latitude, addressAll }: Spot, formTime?: string): PhotoFacts {
  const time = formTime && dayjs(formTime).isSame(dayjs(), 'day') ? formTime : getCurDateFullTime()
  return { time, longitude, latitude, address: addressAll }
}

/**
 * Time and place of a photo from the album, as the photo itself says them. It was taken earlier and perhaps elsewhere,
 * so what the photo doesn't say stays empty.
 */
export async function albumFacts(photo: Blob): Promise<PhotoFacts> {
  const { time, place } = await photoOrigin(photo)
  const address = place && (await addressAt(place).catch(() => undefined))
  return {
    time: time ? getCurDateFullTime(time) : '',
    longitude: place?.longitude ?? '',
    latitude: place?.latitude ?? '',
    address: addressText(address ?? {}),
  }
}

/** Six decimals are exact to ten centimetres. */
const roundedDegrees = (degrees: number | '') => degrees && Number(degrees.toFixed(6))

/**
 * The lines that the file service draws on a photo. An unknown value leaves its line with the label only. With
 * `twoDigitDate` a month, day or time below 10 gets a zero.
 */
export function captionOf(
  { longitude, latitude, time, address }: PhotoFacts,
  { userName, twoDigitDate }: { userName: string; twoDigitDate?: boolean },
): PhotoCaption {
  const date = twoDigitDate ? time.replace(/\b\d\b/g, '0$&') : time
  return {
    longitude: `经度：${roundedDegrees(longitude)}`,
    latitude: `纬度：${roundedDegrees(latitude)}`,
    userName: `拍摄人：${userName}`,
    date: `拍摄日期：${date}`,
    address: `拍摄地点：${address}`,
  }
}
